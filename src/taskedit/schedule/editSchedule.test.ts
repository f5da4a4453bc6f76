import { expect, test, vi } from 'vitest';
import { RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { SheetMotion } from '#platform/screen/layers/SheetMotion.ts';
import { DateStore } from '#services/dialogs/taskSheetStores.ts';
import { setUpTasks } from '#tasks/testing/setUpTasks.ts';
import { addSeries, addTask } from '#tasks/testing/taskFixtures.ts';
import { editSchedule } from './editSchedule.ts';
import { ScheduleDraft } from './ScheduleDraft.ts';

setUpTasks('2025-03-07 08:00');

const reminderConfig = { type: 1, data: 10, title: '提前10分钟' };
const custom = { repeat: RepeatType.Custom, interval: 2, customType: 'WEEK', weekInfo: [1, 5] };

test.each([
  ['a timed task', () => ({ task: addTask('2025-03-07 09:00', { reminderConfig }), rule: null })],
  ['a whole day', () => ({ task: addTask('2025-03-07'), rule: null })],
  [
    'a series',
    () => {
      const { master, rule } = addSeries('2025-03-07 09:00', custom, { endDate: new Date(2025, 5, 1) });
      return { task: master, rule };
    },
  ],
])('whoever confirms %s as it was writes nothing', (_name, add) => {
  const store = new DateStore();
  store.attach(new SheetMotion());
  const write = vi.fn();
  editSchedule(store, { ...add(), write });
  const draft = new ScheduleDraft(store.request!.start);
  store.request!.onPressSure(draft.chosen);
  expect(write).not.toHaveBeenCalled();
  draft.pickDay(new Date(2025, 2, 8, 9));
  store.request!.onPressSure(draft.chosen);
  expect(write).toHaveBeenCalledExactlyOnceWith(draft.chosen);

  editSchedule(store, { task: addTask(null), rule: null, write });
  store.request!.onPressSure(new ScheduleDraft(store.request!.start).chosen);
  expect(write).toHaveBeenCalledTimes(2);
});
