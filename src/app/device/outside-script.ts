/** Adds a script of another host to the page, once it is needed. Rejects when it can't be had. */
export function loadOutsideScript(url: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const script = document.createElement('script');
    script.src = url;
    script.onload = () => resolve();
    script.onerror = () => {
      script.remove();
      reject(new Error(`No answer from ${new URL(url).host}`));
    };
    document.head.append(script);
  });
}
