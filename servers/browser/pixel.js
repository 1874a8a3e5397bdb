// The ad pixel: passes everything it is told on to the server, where a test can read it.
(() => {
  const endpoint = new URL('events', document.currentScript.src);
  const tell = (...call) =>
    void fetch(endpoint, {
      method: 'POST',
      body: JSON.stringify({ call, page: location.pathname + location.search }),
    });
  window.fbq.callMethod = tell;
  for (const call of window.fbq.queue.splice(0)) tell(...call);
})();
