// The app's service worker: it answers for the app while no window is open.

/** Resolves when the worker runs; null where there is none, as during development and on insecure addresses. */
export async function startServiceWorker(): Promise<ServiceWorkerRegistration | null> {
  if (!import.meta.env.PROD || !('serviceWorker' in navigator)) return null;
  try {
    await navigator.serviceWorker.register(`${import.meta.env.BASE_URL}sw.js`);
    return await navigator.serviceWorker.ready;
  } catch (error) {
    console.warn('The service worker did not start:', error);
    return null;
  }
}
