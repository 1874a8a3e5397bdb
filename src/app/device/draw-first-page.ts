import { setPlatformOptions } from '@ionic/core/components';
import { nextPage } from './page-entries';

/**
 * The toolkit draws a page from the outside in, one level a frame. A slow phone would lay out and paint the first page
 * several times before it can be used: that page is drawn in one go.
 */
export async function drawFirstPageAtOnce(): Promise<void> {
  const atOnce = (draw: FrameRequestCallback) => {
    queueMicrotask(() => draw(performance.now()));
    return 0;
  };
  const nextFrame = (draw: FrameRequestCallback) => requestAnimationFrame(draw);
  setPlatformOptions({ raf: atOnce });
  await nextPage();
  // Its first frame includes what the toolkit corrects once it has seen the sizes.
  await new Promise(nextFrame);
  setTimeout(() => setPlatformOptions({ raf: nextFrame }));
}
