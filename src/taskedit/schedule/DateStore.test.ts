/*
 * Takes one store through two callers in turn. The first sets everything a caller can set and
 * hides the sheet; the second only calls `show`, and the store must then hold its defaults again,
 * apart from the callback.
 */
import { expect, test, vi } from 'vitest';
import { DateModalType } from '#shell/services/outsideStores.ts';
import { DateStore } from './DateStore.ts';

const start = { time: new Date(2025, 2, 7), repeatInfo: { repeat: 0 } };
const chosen = { ...start, isWhole: true, endDate: null, reminderConfig: {} };

test('the next caller meets nothing of the last one but its callback', () => {
  const store = new DateStore();
  // Neither a missing sheet nor a missing callback makes these calls throw.
  store.show(start);
  store.onPressSure(chosen);

  const sheet = { show: vi.fn(), hide: vi.fn() };
  store.setDateModalRef(sheet);
  const first = vi.fn();
  store.setCallBack(first);
  store.show(start, [DateModalType.date, DateModalType.time]);
  store.setPickerProps({ minimumDate: start.time });
  store.onPressDeadLine = vi.fn();
  store.onPressCleanTime = vi.fn();
  store.config.autoShowDeadLine = true;
  store.hide();

  store.show(start);
  // `start` has no `isWhole`, and the sheet gets false for it.
  expect(sheet.show).toHaveBeenLastCalledWith({ ...start, isWhole: false });
  expect(store).toMatchObject({
    dataSource: [0, 1, 2, 3],
    pickerProps: {},
    onPressDeadLine: undefined,
    onPressCleanTime: undefined,
    config: { autoShowDeadLine: false },
  });
  // Exactly once: the earlier result came before the callback was set.
  store.onPressSure(chosen);
  expect(first).toHaveBeenCalledExactlyOnceWith(chosen);
});
