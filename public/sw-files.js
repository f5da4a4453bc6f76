// The files of the app, for a start without a network. A build puts its own list here; without one, nothing is kept.
self.appVersion = '';
self.appFiles = [];
