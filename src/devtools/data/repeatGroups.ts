// Series of every kind of repeat, each from days on which it is likely to go wrong: a whole-day one, one early and one late.
import { format } from 'date-fns';
import { endOfDay } from '#core/dates/day.ts';
import { type RepeatInfo, RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { TaskStatus } from '#core/schema/Task.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { TaskService } from '#tasks/TaskService.ts';
import type { Anchor, Anchors } from './anchorDates.ts';

/**
 * One rule of repeating and the days on which to start it. Every anchor becomes three series, one
 * for each of `VARIANTS`.
 */
export interface RepeatGroup {
  label: string;
  repeatInfo: RepeatInfo;
  /** By the text that their titles begin with. */
  anchors: Readonly<Record<string, Anchor>>;
}

const standard = (label: string, repeat: RepeatType, anchors: RepeatGroup['anchors']): RepeatGroup => ({
  label,
  repeatInfo: { repeat },
  anchors,
});

/**
 * The same day may serve several kinds: `leapDay` is 闰29 for monthly and 年0229 for yearly. The
 * prefixes differ, so that a title alone tells which series it belongs to.
 */
export const standardGroups: readonly RepeatGroup[] = [
  standard('每天', RepeatType.Daily, { 天: 'threeDaysAgo' }),
  standard('每周 一/三/六/日', RepeatType.Weekly, {
    一: 'monday',
    三: 'wednesday',
    六: 'saturday',
    日: 'sunday',
  }),
  standard('每月 含闰月', RepeatType.Monthly, {
    月01: 'firstOfMonth',
    月15: 'fifteenth',
    月31: 'thirtyFirst',
    闰28: 'dayBeforeLeapDay',
    闰29: 'leapDay',
    平28: 'commonFebruaryEnd',
  }),
  standard('每年 01.01/02.28/02.29/12.31', RepeatType.Yearly, {
    年0101: 'lastYearStart',
    年0228: 'commonFebruaryEnd',
    年0229: 'leapDay',
    年1231: 'lastYearEnd',
  }),
  standard('工作日', RepeatType.Workday, { 工: 'threeDaysAgo' }),
  standard('艾宾浩斯', RepeatType.Ebbinghaus, { 艾: 'threeDaysAgo' }),
];

/**
 * `repeat` is barred from `info` because it is set here. With a single prefix and anchor, each
 * custom group gives three series.
 */
const custom = (label: string, info: Omit<RepeatInfo, 'repeat'>, prefix: string, anchor: Anchor) => ({
  label: `自定义 ${label}`,
  repeatInfo: { repeat: RepeatType.Custom, ...info },
  anchors: { [prefix]: anchor },
});

/**
 * Weekdays as `Date.getDay` numbers them, with Sunday as 0: 一, 三, 六, 日.
 */
const WEEKDAYS = [1, 3, 6, 0];
/**
 * The last number of each list goes into the title's prefix, so it has to differ from list to
 * list.
 */
const MONTH_DAYS = [
  [1, 15, 31],
  [1, 15, 30],
  [1, 15, 28],
];

export const customGroups: readonly RepeatGroup[] = [
  custom('每天', { customType: 'DAY', interval: 1 }, 'c天', 'threeDaysAgo'),
  custom('每2天', { customType: 'DAY', interval: 2 }, 'c2天', 'threeDaysAgo'),
  custom('每周 一三六日', { customType: 'WEEK', interval: 1, weekInfo: WEEKDAYS }, 'c周', 'monday'),
  custom('每2周 一三六日', { customType: 'WEEK', interval: 2, weekInfo: WEEKDAYS }, 'c2周', 'monday'),
  ...[1, 2].flatMap((interval) =>
    MONTH_DAYS.map((monthInfo) => {
      // An interval of 1 is left out of the text: 每月 and c月31, but 每2月 and c2月31.
      const every = interval === 1 ? '' : interval;
      return custom(
        `每${every}月 ${monthInfo.join('/')}`,
        { customType: 'MONTH', interval, monthInfo },
        `c${every}月${monthInfo.at(-1)}`,
        'firstOfMonth',
      );
    }),
  ),
];

/**
 * Built from local parts, so the hour is the one on the clock of the device's zone, with minutes
 * and seconds at zero.
 */
const clockAt = (day: Date, hour: number) => new Date(day.getFullYear(), day.getMonth(), day.getDate(), hour);

/**
 * The label is the middle part of the title. All three times fall on the anchor's own day, so the
 * date in the title is the same for each.
 */
const VARIANTS = [
  { label: '全', isWhole: true, timeOn: endOfDay },
  { label: '01', isWhole: false, timeOn: (day: Date) => clockAt(day, 1) },
  { label: '23', isWhole: false, timeOn: (day: Date) => clockAt(day, 23) },
];

/** As if the user had created each. `days`: those of `findAnchors`. Gives how many there are now. */
export function createRepeatGroup({ repeatInfo, anchors }: RepeatGroup, days: Anchors): number {
  // The monthly group has six anchors and so makes 6 × 3 = 18 series.
  const results = Object.entries(anchors).flatMap(([prefix, anchor]) =>
    VARIANTS.map(({ label, isWhole, timeOn }) => {
      const time = timeOn(days[anchor]);
      // The first of June at 23:00 under c2月28 gives the title "c2月28.23.0601". The year is not
      // part of it.
      const task = {
        _id: newObjectId(),
        title: [prefix, label, format(time, 'MMdd')].join('.'),
        status: TaskStatus.Normal,
        detail: '',
        level: 0,
        time,
        isWhole,
        repeat: repeatInfo.repeat,
        sortCreatedAt: Date.now(),
        sortTime: time.getTime(),
        updatedBy: currentOwner().user,
      };
      // A result that is not ok does not stop the rest; it only lowers the count, say to 17 of 18.
      return TaskService.create({ task, repeatInfo, endDate: null });
    }),
  );
  return results.filter(({ ok }) => ok).length;
}
