// Whatever isn't read goes past the workers: they would keep the progress of uploads to themselves.
self.addEventListener('fetch', (event) => {
  if (event.request.method !== 'GET') event.stopImmediatePropagation();
});
importScripts('device-files.js', 'ngsw-worker.js'); // this order: ours must hear a request first
