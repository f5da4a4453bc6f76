/**
 * Calls a function of somebody else. Its error surfaces like any uncaught one, so that the global handlers see it, and
 * stops neither the other functions nor the engine.
 */
export function callOutside(callback: () => void): void {
  try {
    callback();
  } catch (error) {
    queueMicrotask(() => {
      throw error;
    });
  }
}
