// What an account has recorded in one week, read as its device reads it: with the days of that device.
import { dateFromDateOnly, endOfDay } from '#core/dates/day.ts';
import { hasDiaryContent } from '#core/records/hasDiaryContent.ts';
import { findWeekJournals, type JournalEntry } from '#core/records/weekJournal.ts';
import { daysFrom, listWeekTasks, type WeekSources, type WeekTask } from '#core/records/weekTasks.ts';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import type { Diary } from '#core/schema/Diary.ts';
import { TaskStatus } from '#core/schema/Task.ts';
import type { Place } from '../storage/placeOf.ts';
import type { RecordStore, WireRecord } from '../storage/RecordStore.ts';

export interface Week {
  account: string;
  /** "YYYY-MM-DD". Its weekday is the one on which the user's weeks begin. */
  firstDay: string;
  /** The device's time zone. One that nobody knows counts as this machine's. */
  timezone: string;
}

export interface WeekContents {
  tasks: WeekTask[];
  diaries: WireRecord[];
}

const isThere = ({ docStatus }: WireRecord): boolean => !isDeleted(docStatus as number | null);

/** The first one is that which gets the review. */
export const findJournals = (
  records: RecordStore,
  { account, firstDay }: Pick<Week, 'account' | 'firstDay'>,
): (WireRecord & JournalEntry)[] =>
  findWeekJournals(records.list(account, 'Note').filter(isThere) as (WireRecord & JournalEntry)[], firstDay);

export function readWeek(records: RecordStore, week: Week): WeekContents {
  const { account, firstDay } = week;
  const lists = records.listsOf(account);
  // What the account made in a list stays there when it leaves, and the others go on writing in it.
  const maySee = ({ owner, list }: Place) => (list === null ? owner === account : lists.includes(list));
  const own = (model: string) =>
    records
      .list(account, model)
      .filter((record) => isThere(record) && maySee(records.placeOf(model, record)));
  const days = daysFrom(firstDay);
  const diaries = own('Diary').filter(
    (record) => days.includes(record.dateString as string) && hasDiaryContent(record as unknown as Diary),
  );

  const marks = Map.groupBy(
    // In a shared list, others mark days too.
    [...own('RecurringTaskDateRecord'), ...marksInLists(records, lists)],
    ({ recurringTaskId }) => recurringTaskId,
  );
  const rules = own('RecurringTaskV1').map((rule) => {
    // A device may name any task.
    const master = records.find('TaskV1', rule.task as string);
    return { ...rule, task: master && maySee(master.place) ? master.record : null };
  });
  const tasks = asOnDevice(week, () => {
    const last = days.at(-1)!;
    const due = records.listDue(account, {
      days: [firstDay, last],
      times: [dateFromDateOnly(firstDay).toISOString(), endOfDay(last).toISOString()],
    });
    const stored = due.filter(
      (task) =>
        isThere(task) &&
        task.status !== TaskStatus.RecurringSource &&
        maySee(records.placeOf('TaskV1', task)),
    );
    const sources = { tasks: stored, rules, marksOf: (ruleId: string) => marks.get(ruleId) ?? [] };
    return listWeekTasks(sources as unknown as WeekSources, firstDay);
  });
  return { tasks, diaries };
}

const marksInLists = (records: RecordStore, lists: readonly string[]): WireRecord[] =>
  lists.flatMap((list) => records.inList(list, 'RecurringTaskDateRecord')).filter(isThere);

const isZone = (zone: string): boolean => {
  try {
    return Boolean(Intl.DateTimeFormat('en', { timeZone: zone }));
  } catch {
    return false;
  }
};

/** Dates are worked out in the zone of the process. The work can't wait for anything, so nobody else sees the change. */
function asOnDevice<T>({ timezone }: Week, work: () => T): T {
  const zoneBefore = process.env.TZ;
  if (isZone(timezone)) process.env.TZ = timezone;
  try {
    return work();
  } finally {
    if (zoneBefore === undefined) delete process.env.TZ;
    else process.env.TZ = zoneBefore;
  }
}
