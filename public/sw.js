// The app's service worker. Each of its duties has a file of its own.
importScripts('sw-notifications.js', 'olderBrowser.js', 'sw-files.js', 'sw-offline.js');
