// Whether two repeats are the same choice.
import { deepEqual } from '#platform/objectdb/deepEqual.ts';
import { type RepeatInfo, RepeatType } from './repeatInfo.ts';

/** Only a custom repeat has more to it than its code. On which day its weeks begin is nobody's choice. */
export const isSameRepeat = (a: RepeatInfo, b: RepeatInfo): boolean =>
  a.repeat === b.repeat && (a.repeat !== RepeatType.Custom || deepEqual(daysOf(a), daysOf(b)));

const daysOf = ({ customType, interval, weekInfo, monthInfo }: RepeatInfo) => [
  customType,
  interval || 1,
  customType === 'WEEK' && sorted(weekInfo),
  customType === 'MONTH' && sorted(monthInfo),
];

const sorted = (days: readonly number[] | null | undefined) => (days ?? []).toSorted((a, b) => a - b);
