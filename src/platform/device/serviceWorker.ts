// The app's service worker: it answers for the app while no window is open.

/** Does nothing during development, where it would serve old files, and where the browser has no workers. */
export async function startServiceWorker(): Promise<void> {
  if (!import.meta.env.PROD || !('serviceWorker' in navigator)) return;
  try {
    await navigator.serviceWorker.register(`${import.meta.env.BASE_URL}sw.js`);
  } catch (error) {
    console.warn('The service worker did not start:', error);
  }
}

/** null where none is registered; it may still be starting. */
export async function getServiceWorker(): Promise<ServiceWorkerRegistration | null> {
  // Typed as always there, but browsers leave it out on insecure addresses.
  const workers: ServiceWorkerContainer | undefined = navigator.serviceWorker;
  return (await workers?.getRegistration()) ?? null;
}
