/** Answers addresses below this with the files of the phone that a browser simulates. */
const PREFIX = '/device-files/';
/** What plays downloaded films and talks; an app on a real phone has it with it. */
const PLAYER = [
  '/assets/LaunchMedia/Launch.html',
  '/assets/SCORM/launch.css',
  '/assets/SCORM/offline-media-page.js',
];
const playerCache = 'ngsw:/player'; // such names outlive a clearing of the cache

self.addEventListener('install', (event) => {
  self.skipWaiting();
  const kept = caches.open(playerCache).then((cache) => cache.addAll(PLAYER));
  event.waitUntil(kept.catch(console.error)); // downloaded packages run without it
});
self.addEventListener('activate', (event) => event.waitUntil(self.clients.claim()));
self.addEventListener('message', (event) => {
  if (event.data === 'claim') event.waitUntil(self.clients.claim());
});
self.addEventListener('fetch', (event) => {
  const { origin, pathname } = new URL(event.request.url);
  if (origin !== self.location.origin) return;
  if (PLAYER.includes(pathname)) {
    event.stopImmediatePropagation();
    event.respondWith(fetch(event.request).catch(() => caches.match(pathname)));
    return;
  }
  if (!pathname.startsWith(PREFIX)) return;
  event.stopImmediatePropagation(); // another worker in the same script must not answer as well
  event.respondWith(serve(event.request, pathname.slice(PREFIX.length)));
});

async function serve(request, path) {
  let file;
  try {
    file = await fileAt(path.split('/').map(decodeURIComponent));
  } catch {
    return new Response('Not on this device', { status: 404 });
  }
  const headers = {
    'Content-Type': file.type || 'application/octet-stream',
    'Cache-Control': 'no-store',
    'Accept-Ranges': 'bytes',
  };
  // Players need ranges to seek.
  const range = /^bytes=(?=.*\d)(\d*)-(\d*)$/.exec(request.headers.get('range') ?? '');
  if (!range || !file.size) return new Response(file, { headers });
  const [, first, last] = range;
  const from = first ? Number(first) : Math.max(0, file.size - Number(last));
  const to = first && last ? Math.min(Number(last), file.size - 1) : file.size - 1;
  if (from > to) {
    const headers = { 'Content-Range': `bytes */${file.size}` };
    return new Response(null, { status: 416, headers });
  }
  headers['Content-Range'] = `bytes ${from}-${to}/${file.size}`;
  return new Response(file.slice(from, to + 1), { status: 206, headers });
}

async function fileAt(names) {
  const name = names.pop();
  if (names.length < 2 && names[0] === 'data') throw new Error('Tables are not served');
  let folder = await navigator.storage.getDirectory();
  for (const each of names) folder = await folder.getDirectoryHandle(each);
  return (await folder.getFileHandle(name)).getFile();
}
