/*
 * Drives sheets through their phases without drawing them, on a clock that the tests advance by
 * hand. `open` does the part of the drawing component: it presents, then hands over the stops.
 * Callbacks write to one shared log, so the tests check the order of events as well as their
 * content. Open sheets stand in a list shared by the module, so a test must not leave one there
 * for the next.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { stubFrames } from '#platform/screen/testing/stubFrames.ts';
import { type Detent, dismissAllSheets, heightOfDetent, SheetMotion } from './SheetMotion.ts';

let told: string[];

beforeEach(() => {
  told = [];
  stubFrames();
});

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/** A sheet with detents at 400 and 700 that has just been drawn. */
function open(name: string): SheetMotion {
  const sheet = new SheetMotion();
  sheet.reportTo({
    onDidPresent: (index) => told.push(`${name} presented at ${index}`),
    onDidFocus: () => told.push(`${name} focused`),
    onDidDismiss: () => told.push(`${name} dismissed`),
  });
  // Not awaited, since it is done only when the sheet rests; the phase is already "mounting" when
  // the stops arrive and start the opening.
  void sheet.present();
  sheet.setStops([400, 700]);
  return sheet;
}

test.each([
  ['let go, it goes on', 0, 0, ['presented at 0', 'focused']],
  ['pushed up, it rests higher', -600, -200, ['presented at 1', 'focused']],
  ['pushed down, it was never presented', 300, 1000, ['dismissed']],
])('a finger interrupts the opening: %s', async (_, travel, velocity, events) => {
  const sheet = open('sheet');
  // Long enough to pass 200, or letting go at rest would be nearer to 0 than to 400 and send the
  // sheet away.
  await vi.advanceTimersByTimeAsync(100);
  sheet.grab();
  sheet.drag(travel);
  await vi.advanceTimersByTimeAsync(1000);
  expect(told).toEqual([]);
  // Pushed up, the drag stops at 700 and the aim is 700 + 200 × 0.2 = 740, nearest to the second
  // stop.
  sheet.release(velocity);
  await vi.advanceTimersByTimeAsync(1000);
  expect(told).toEqual(events.map((event) => `sheet ${event}`));
  await Promise.all([sheet.dismiss(), vi.advanceTimersByTimeAsync(1000)]);
});

test('dismissing all sheets brings none of them to the front again', async () => {
  open('lower');
  await vi.advanceTimersByTimeAsync(1000);
  open('upper');
  await vi.advanceTimersByTimeAsync(1000);
  told = [];
  await Promise.all([dismissAllSheets(), vi.advanceTimersByTimeAsync(1000)]);
  expect(told).toEqual(['lower dismissed', 'upper dismissed']);
});

test('a sheet asked for while it leaves comes back once it has gone', async () => {
  const sheet = open('sheet');
  await vi.advanceTimersByTimeAsync(1000);
  void sheet.dismiss();
  void sheet.present();
  await vi.advanceTimersByTimeAsync(1000);
  expect(sheet.phase.current()).toBe('mounting');
  expect(told.at(-1)).toBe('sheet dismissed');
});

test('a sheet that a finger once sent away may go in another way the next time', async () => {
  const sheet = open('sheet');
  const byFinger: boolean[] = [];
  sheet.reportTo({ onDidDismiss: (isByFinger) => byFinger.push(isByFinger) });
  await Promise.all([sheet.dismiss(true), vi.advanceTimersByTimeAsync(1000)]);
  void sheet.present();
  // Without stops the sheet would still be mounting, and its end would go unreported.
  sheet.setStops([400]);
  sheet.abandon();
  expect(byFinger).toEqual([true, false]);
});

test.each<[Detent, content: number, available: number, allowed: number, height: number]>([
  ['auto', 300, 800, Infinity, 300],
  ['auto', 900, 800, Infinity, 760],
  ['auto', 900, 800, 640, 640],
  ['auto', 900, 500, 640, 460],
  [0.5, 900, 800, Infinity, 400],
  [0.9, 100, 500, Infinity, 500],
  [280, 900, 800, 200, 200],
])(
  'detent %s with content of %i, %i free and %d allowed',
  (detent, contentHeight, available, allowed, height) => {
    // Fractions count from the window, not from the free space: 0.9 × 800 = 720, then cut to the
    // 500 available.
    expect(heightOfDetent(detent, { contentHeight, windowHeight: 800, available, allowed })).toBe(height);
  },
);
