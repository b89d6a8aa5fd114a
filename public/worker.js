self.addEventListener('install', (event) => {
  // Chromium wakes a sleeping worker before it sends, and a page that closes doesn't live to see that.
  const methods = ['POST', 'PUT', 'PATCH', 'DELETE'];
  const routes = methods.map((requestMethod) => ({
    condition: { requestMethod },
    source: 'network',
  }));
  event.addRoutes?.(routes).catch(console.error);
});
// Whatever isn't read goes past the workers: they would keep the progress of uploads to themselves.
// So does what is signed: Chromium empties a header with an "ü" when a worker sends the request on.
self.addEventListener('fetch', (event) => {
  const { request } = event;
  const isSigned = request.headers.has('authorization');
  if (request.method !== 'GET' || isSigned) event.stopImmediatePropagation();
});
importScripts('device-files.js', 'ngsw-worker.js'); // this order: ours must hear a request first
