/*
 * Checks how long toasts stay and how many show at once, on fake timers and with a new store in
 * each test. No host is mounted, so dismissed toasts stay in the list until `forget` is called.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ToastStore } from './showToast.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const shownBy = (store: ToastStore) =>
  store.toasts.filter(({ isShown }) => isShown).map(({ title }) => title);

test('each kind has its time, a caller may set another, and 0 waits for a touch', () => {
  const store = new ToastStore();
  store.show('success', { text1: 'saved' });
  store.show('error');
  vi.advanceTimersByTime(2499);
  expect(shownBy(store)).toEqual(['saved', '']);
  vi.advanceTimersByTime(1);
  expect(shownBy(store)).toEqual(['']);
  // 2500 + 1500 reaches the 4000 ms of an error.
  vi.advanceTimersByTime(1500);
  expect(shownBy(store)).toEqual([]);

  store.show('info', { text1: 'short', visibilityTime: 100 });
  store.show('info', { text1: 'lasting', visibilityTime: 0 });
  vi.advanceTimersByTime(100_000);
  expect(shownBy(store)).toEqual(['lasting']);
});

test('a fourth toast sends the oldest away', () => {
  const store = new ToastStore();
  for (const text1 of ['a', 'b', 'c', 'd', 'e']) store.show('error', { text1 });
  // "d" sends "a" away and "e" sends "b"; both remain in the list, hence five entries.
  expect(shownBy(store)).toEqual(['c', 'd', 'e']);
  expect(store.toasts).toHaveLength(5);
  store.forget(store.toasts[0]!.id);
  expect(store.toasts.map(({ title }) => title)).toEqual(['b', 'c', 'd', 'e']);
});
