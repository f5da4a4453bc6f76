// Starts the app without a network: keeps the files of each build and answers with them. The next build's worker waits until no
// window shows the app any more, so that an open one always finds the files that it began with; its page needn't wait.

const CACHE_PREFIX = 'kestova-app-';
const cacheName = CACHE_PREFIX + self.appVersion;

self.addEventListener('install', (event) => event.waitUntil(keepFiles()));
self.addEventListener('activate', (event) => event.waitUntil(takeOver()));
self.addEventListener('fetch', (event) => {
  const file = findFile(event.request);
  if (file) event.respondWith(answer(event.request, file));
});

/**
 * All or none: when anybody else answers in the server's place, such as a proxy with a page about its maintenance, the build before
 * stays, and the browser tries again when a page is opened.
 */
async function keepFiles() {
  const cache = await caches.open(cacheName);
  // "no-cache" asks the server whether the browser's own copy is still right.
  const requests = self.appFiles.map(
    (file) => new Request(file, { cache: 'no-cache', integrity: self.fileHashes[file] }),
  );
  await cache.addAll(requests);
}

async function takeOver() {
  const { installing, waiting } = self.registration;
  // A build that is still coming tidies up when its turn is there.
  if (!installing && !waiting) {
    const outdated = (await otherBuilds()).map((name) => caches.delete(name));
    await Promise.all(outdated);
  }
  await self.clients.claim();
}

const otherBuilds = async () =>
  (await caches.keys()).filter((name) => name.startsWith(CACHE_PREFIX) && name !== cacheName);

/** A page of the app is an address without an ending; the server answers with the same file. */
function findFile({ method, mode, url }) {
  const { scope } = self.registration;
  if (method !== 'GET' || !url.startsWith(scope)) return undefined;
  const path = url.slice(scope.length).replace(/[?#].*/, '');
  const isAppPage = mode === 'navigate' && !path.includes('.') && !/^(?:api|storage|help)\//.test(path);
  const file = isAppPage ? 'index.html' : path;
  // The page of the next build asks for files that this worker doesn't know.
  return self.appFiles.includes(file) || file.startsWith('assets/') ? file : undefined;
}

async function answer(request, file) {
  const nextPage = request.mode === 'navigate' && self.registration.waiting && (await findNextPage());
  return nextPage || (await findKept(file, cacheName)) || (await findKept(file)) || fetch(request);
}

async function findNextPage() {
  const pages = await Promise.all((await otherBuilds()).map((name) => findKept('index.html', name)));
  return pages.findLast(Boolean);
}

/** Without a cache's name, in any build. */
const findKept = (file, name) => caches.match(file, { cacheName: name, ignoreVary: true });
