// Reminders as notifications of a real browser, on a clock that the test sets.
import { expect } from './test.ts';
import { testOnPage } from './tools/testOnPage.ts';

const test = testOnPage('reminders');

test('a task rings at its minute unless it was done or moved, until a press or another device is done with it', async ({
  page,
  context,
  server,
}) => {
  await context.grantPermissions(['notifications'], { origin: server.url });
  // Installed before the page loads, so that the app's timers run on this clock from the start.
  // The offset in the time fixes the moment, wherever the test runs.
  await page.clock.install({ time: new Date('2025-03-07T12:00:00+08:00') });
  await page.goto('/');
  await page.waitForFunction(() => 'reminders' in window);
  // From here on time stands still and moves only through `runFor`, so the seconds below can be
  // counted exactly.
  await page.clock.pauseAt(new Date('2025-03-07T12:04:00+08:00'));
  const pending = () => page.evaluate(() => window.reminders.pending());
  const shown = () => page.evaluate(() => window.reminders.shown());

  // Three tasks start out with the same time. One is done and one moved, so at the first ring just
  // "跑步" may appear.
  const [id, moved] = await page.evaluate(() => {
    const { add, setStatus, move } = window.reminders;
    setStatus(add('done', '2025-03-07 12:15'), 2);
    const later = add('moved', '2025-03-07 12:15');
    move(later, '2025-03-07T13:00');
    return [add('跑步', '2025-03-07 12:15'), later] as const;
  });
  await expect.poll(pending).toEqual(['moved', '跑步']);

  // The reminder comes ten minutes before the task: 12:05 for 12:15. From 12:04 these 59 seconds
  // end one second short of it.
  await page.clock.runFor('00:59');
  expect(await shown()).toEqual([]);
  await page.clock.runFor('00:01');
  // Timers that were set late, on a busy machine, need the clock to move.
  await expect.poll(() => page.clock.runFor(1).then(shown)).toEqual(['Kestova: 跑步']);
  expect(await pending()).toEqual(['moved']);

  const [worker] = context.serviceWorkers();
  await worker!.evaluate(async () => {
    const scope = globalThis as unknown as { registration: ServiceWorkerRegistration };
    // The notification lives with the service worker's registration, so the press has to be acted
    // out inside the worker. A plain event lacks `notification` and `waitUntil`, hence both are
    // added.
    const [notification] = await scope.registration.getNotifications();
    // What the browser does when a finger presses the notification.
    dispatchEvent(Object.assign(new Event('notificationclick'), { notification, waitUntil() {} }));
  });
  await expect
    .poll(() => page.evaluate(() => window.reminders.presses.map(({ data }) => data)))
    .toEqual([{ type: 'TASK', _id: id }]);
  expect(await shown()).toEqual([]);

  // Leads from 12:05 to 12:50, ten minutes before the task that was moved to 13:00.
  await page.clock.runFor('45:00');
  await expect.poll(() => page.clock.runFor(1).then(shown)).toEqual(['Kestova: moved']);
  // Moving a task that has already rung must take its notification away. It rings again at 13:00
  // for 13:10, after the ten minutes below.
  await page.evaluate((task) => window.reminders.move(task, '2025-03-07T13:10'), moved);
  await expect.poll(shown).toEqual([]);
  await page.clock.runFor('10:00');
  await expect.poll(() => page.clock.runFor(1).then(shown)).toEqual(['Kestova: moved']);
  await page.evaluate((task) => window.reminders.finishElsewhere(task), moved);
  expect(await shown()).toEqual([]);
});

test('of many that nobody presses the latest stand, so that the next one always finds room', async ({
  page,
  context,
  server,
}) => {
  await context.grantPermissions(['notifications'], { origin: server.url });
  await page.clock.install({ time: new Date('2025-03-07T12:00:00+08:00') });
  await page.goto('/');
  await page.waitForFunction(() => 'reminders' in window);
  await page.evaluate(() => {
    // Makes 25 tasks, from 12:20 to 12:44. Their reminders fall between 12:10 and 12:34, so the
    // forty minutes below pass them all.
    for (let minute = 20; minute < 45; minute++) window.reminders.add(`${minute}`, `2025-03-07 12:${minute}`);
  });
  await expect.poll(() => page.evaluate(() => window.reminders.pending())).toHaveLength(25);
  await page.clock.runFor('40:00');
  const shown = async () => {
    await page.clock.runFor(1);
    const texts = await page.evaluate(() => window.reminders.shown());
    // Takes the minute out of each text and sorts by it, so the order in which the notifications
    // are listed doesn't matter.
    return texts.map((text) => Number(/\d+/.exec(text))).toSorted((one, other) => one - other);
  };
  // The numbers 25 to 44: of the 25 reminders the five earliest, 20 to 24, have made way.
  await expect.poll(shown).toEqual(Array.from({ length: 20 }, (_, place) => 25 + place));
});
