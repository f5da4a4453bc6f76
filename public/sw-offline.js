// Starts the app without a network: keeps the files of one build and answers with them. The next build waits until no window
// shows the app any more, so that an open one always finds the files that it began with.

const CACHE_PREFIX = 'kestova-app-';
const cacheName = CACHE_PREFIX + self.appVersion;

self.addEventListener('install', (event) => event.waitUntil(keepFiles()));
self.addEventListener('activate', (event) => event.waitUntil(takeOver()));
self.addEventListener('message', ({ data }) => {
  if (data === 'take-over') void self.skipWaiting();
});
self.addEventListener('fetch', (event) => {
  const file = findFile(event.request);
  if (file) event.respondWith(answer(event.request, file));
});

async function keepFiles() {
  const cache = await caches.open(cacheName);
  // Asks the server whether the browser's own copy is still right.
  await cache.addAll(self.appFiles.map((file) => new Request(file, { cache: 'no-cache' })));
}

async function takeOver() {
  const names = await caches.keys();
  const outdated = names.filter((name) => name.startsWith(CACHE_PREFIX) && name !== cacheName);
  await Promise.all(outdated.map((name) => caches.delete(name)));
  await self.clients.claim();
}

/** A page of the app is an address without an ending; the server answers with the same file. */
function findFile({ method, mode, url }) {
  const { scope } = self.registration;
  if (method !== 'GET' || !url.startsWith(scope)) return undefined;
  const path = url.slice(scope.length).replace(/[?#].*/, '');
  const isAppPage = mode === 'navigate' && !path.includes('.') && !/^(?:api|storage|help)\//.test(path);
  const file = isAppPage ? 'index.html' : path;
  return self.appFiles.includes(file) ? file : undefined;
}

async function answer(request, file) {
  if (request.mode === 'navigate' && (await canRenew())) {
    // oxlint-disable-next-line unicorn/require-post-message-target-origin -- workers have none
    self.registration.waiting.postMessage('take-over');
    return new Response('', { headers: { Refresh: '0' } });
  }
  const cache = await caches.open(cacheName);
  return (await cache.match(file, { ignoreVary: true })) ?? fetch(request);
}

/** Whoever reloads the only window gets the next build. */
async function canRenew() {
  return self.registration.waiting !== null && (await self.clients.matchAll({ type: 'window' })).length < 2;
}
