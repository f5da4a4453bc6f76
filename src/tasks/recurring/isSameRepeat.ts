// Whether two repeat descriptions mean the same days.
import { type RepeatInfo, RepeatType } from '#core/dates/repeat/repeatInfo.ts';
import { deepEqual } from '#core/records/plainData.ts';

/** Only a custom repeat has more to it than its code. */
export const isSameRepeat = (a: RepeatInfo, b: RepeatInfo): boolean =>
  a.repeat === b.repeat && (a.repeat !== RepeatType.Custom || repeatInfoIsEqual(a, b));

/** The chosen days count in their order. */
function repeatInfoIsEqual(a: RepeatInfo, b: RepeatInfo): boolean {
  if (a.customType !== b.customType || (a.interval || 1) !== (b.interval || 1)) return false;
  switch (a.customType) {
    case 'DAY':
      return true;
    case 'WEEK':
      return deepEqual(a.weekInfo ?? [], b.weekInfo ?? []);
    case 'MONTH':
      return deepEqual(a.monthInfo ?? [], b.monthInfo ?? []);
    default:
      return false;
  }
}
