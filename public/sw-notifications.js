// Presses on notifications: opens the app, or brings its window forward, and hands the press on through the device's
// database, where it also waits for a window that is still starting. The app's side is `serviceWorker.ts`.

self.addEventListener('notificationclick', (event) => {
  event.notification.close();
  event.waitUntil(handOn(event.notification.data));
});

async function handOn(press) {
  await storePress(press);
  // The window that had the user's attention last comes first.
  const [appWindow] = await self.clients.matchAll({ type: 'window', includeUncontrolled: true });
  if (!appWindow) {
    await self.clients.openWindow(self.registration.scope);
    return;
  }
  // oxlint-disable-next-line unicorn/require-post-message-target-origin -- workers address their own clients only
  appWindow.postMessage('notification-press');
  await appWindow.focus();
}

function storePress(press) {
  return new Promise((resolve, reject) => {
    const opening = indexedDB.open('kestova-device');
    // Only the app makes the database; without it nobody waits for the press.
    opening.addEventListener('upgradeneeded', () => opening.transaction.abort());
    opening.addEventListener('error', () => reject(opening.error));
    opening.addEventListener('success', () => {
      const database = opening.result;
      const transaction = database.transaction('notificationPresses', 'readwrite');
      transaction.objectStore('notificationPresses').add(press);
      transaction.addEventListener('complete', resolve);
      transaction.addEventListener('abort', () => reject(transaction.error));
      database.close();
    });
  });
}
