// For the page and its service worker: whether this browser lacks something that the app calls. Then a file of its own brings it,
// before the app's first module. These two are what every browser got last, see `src/platform/olderBrowser/fillIns.ts`.
self.isOlderBrowser = !self.Iterator || !URL.parse;
if (self.isOlderBrowser && self.document) document.write('<script src="/fillIns.js"></script>');
