// The day and the repeat of an anniversary as the user reads them.
import { format } from 'date-fns/format';
import { convertToLunar } from '#core/dates/convertToLunar.ts';
import { AnniversaryRepeat } from './daysUntilDate.ts';

const LABELS: Readonly<Record<number, { long: string; short: string }>> = {
  [AnniversaryRepeat.none]: { long: '不重复', short: '' },
  [AnniversaryRepeat.weekly]: { long: '每周重复', short: '周' },
  [AnniversaryRepeat.monthly]: { long: '每月重复', short: '月' },
  [AnniversaryRepeat.yearly]: { long: '每年重复', short: '年' },
};

/** No React hook. */
export const useTaskRepeat = (repeat: number | null | undefined, isShort = false): string =>
  LABELS[repeat ?? AnniversaryRepeat.none]?.[isShort ? 'short' : 'long'] ?? '无';

/** "2026年03月11日", by the lunar calendar "正月廿三". */
export const describeDay = (day: Date, isLunar?: boolean | null): string =>
  isLunar ? convertToLunar(day) : format(day, 'yyyy年MM月dd日');
