// One check item of a task.
import { model } from '#platform/objectdb/model.ts';
import { date, int, text } from '#platform/objectdb/schema.ts';

export class SubTask extends model('SubTask', {
  subId: text,
  title: text,
  status: int,
  createdAt: date,
  updatedAt: date,
}) {}

declare module '#platform/objectdb/schema.ts' {
  interface Classes {
    SubTask: SubTask;
  }
}
