// How soon a user who opens the app again sees their tasks.
import type { Page } from '@playwright/test';

/** Tells when the home tab is first drawn with its tasks. Lists fill themselves while a frame is made, so it looks after each. */
function watchForTasks(): void {
  const look = () => {
    if (document.querySelector('[data-testid="task-row"]') && !document.getElementById('splash')) {
      console.log(`shown ${performance.now()}`);
    } else requestAnimationFrame(() => setTimeout(look));
  };
  look();
}

/** Gives a function that starts the app anew and tells how many milliseconds that took. */
export async function starter(page: Page): Promise<() => Promise<number>> {
  await page.addInitScript(watchForTasks);
  return async () => {
    // It listens only: any question to the page would run scripts of the test tool amid the start.
    const [message] = await Promise.all([
      page.waitForEvent('console', (entry) => entry.text().startsWith('shown')),
      page.reload({ waitUntil: 'commit' }),
    ]);
    return Number(message.text().slice('shown'.length));
  };
}
