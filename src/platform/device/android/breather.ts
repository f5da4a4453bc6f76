// Each call to the phone holds up the page.

/** Milliseconds for which calls may hold up the page in a row. */
const LONGEST_HOLD = 8;

/** Lets the page answer the user, when there are many calls to make. */
export function breather(): () => Promise<void> {
  let isHeldSince = 0;
  return async () => {
    if (performance.now() - isHeldSince < LONGEST_HOLD) return;
    // A timer would wait for seconds in a hidden page.
    const { port1, port2 } = new MessageChannel();
    await new Promise((resolve) => {
      port1.addEventListener('message', resolve, { once: true });
      port1.start();
      port2.postMessage(null);
    });
    port1.close();
    isHeldSince = performance.now();
  };
}
