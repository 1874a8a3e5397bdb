import type { Router } from '@angular/router';

/**
 * For a wait after which the customer is led on. Asked then, it answers whether he has gone to another page
 * meanwhile, or is on his way there: a message that was opened leads elsewhere, and leaves his page below.
 */
export function stay(router: Router): () => boolean {
  const page = () => {
    const { finalUrl, extractedUrl } = router.currentNavigation() ?? {};
    return (finalUrl ?? extractedUrl ?? router.url).toString().split('?')[0];
  };
  const former = page();
  return () => page() !== former;
}
