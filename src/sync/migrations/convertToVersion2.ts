// Rules of version 1 list their special days; from version 2 on, each such day is a record.
import { activeObjects, type Changes, createModel } from '#core/records/recordLayer.ts';
import { generatedId } from '#core/records/hashedId.ts';
import type { RecurringTask } from '#core/schema/RecurringTask.ts';
import { RecurringTaskDateRecord } from '#core/schema/RecurringTaskDateRecord.ts';
import type { Task } from '#core/schema/Task.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { computeRecordTimezoneFields } from './computeRecordTimezoneFields.ts';

export const NO_DATE_LISTS = { ignoreDate: [], deriveDate: [], deleteDate: [] };

/** Creates the missing records and gives what changes in the rule itself. */
export function convertToVersion2(rule: RecurringTask, database: Database): Changes<RecurringTask> {
  // While the template has not arrived, its time and its list are unknown.
  if (!rule.task && database.linkId(rule, 'task')) return {};
  if (rule.task) createDateRecords(rule, rule.task, database);
  return { version: 2, ...NO_DATE_LISTS };
}

/** A day has one record: stored days go before deleted ones. */
function createDateRecords(rule: RecurringTask, template: Task, database: Database): void {
  const recorded = activeObjects(database, RecurringTaskDateRecord).filtered(
    'recurringTaskId == $0',
    rule._id,
  );
  const days = new Set(recorded.items.map(({ date }) => date.getTime()));
  const marks = [
    ...rule.deriveDate.map((date) => ({ date, type: 'derive' })),
    ...rule.deleteDate.map((date) => ({ date, type: 'delete' })),
  ];
  for (const { date, type } of marks) {
    if (days.has(date.getTime())) continue;
    days.add(date.getTime());
    const series = { recurringTaskId: rule._id, date, type };
    const fields = computeRecordTimezoneFields(database, { ...series, sourceTaskTime: template.time });
    const record = {
      ...series,
      ...fields,
      // The same on all devices, which may convert the rule at the same time.
      _id: generatedId(database, RecurringTaskDateRecord, rule._id, fields.dateOnly),
      task: template,
      categoryId: template.categoryId,
      subCategoryId: template.subCategoryId,
      createdBy: database.linkId(rule, 'createdBy'),
    };
    createModel(RecurringTaskDateRecord, record, { realm: database, user: null });
  }
}
