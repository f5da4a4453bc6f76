// Record classes with every kind of property, for the tests of the database.
import { model } from './model.ts';
import {
  bool,
  date,
  dictionary,
  double,
  embedded,
  indexed,
  int,
  link,
  list,
  objectId,
  opt,
  text,
  type Mixed,
} from './schema.ts';

interface Reminder {
  [key: string]: Mixed;
}

export class Person extends model('TestPerson', { _id: objectId, name: text }) {
  greet(): string {
    return `你好，${this.name}`;
  }
}

export class Label extends model('TestLabel', { _id: objectId, title: text, docStatus: opt(int) }) {}

export class Step extends model('TestStep', { title: text, status: int, madeAt: date }) {}

export class Repeat extends model('TestRepeat', { interval: int, weekdays: list(int) }) {}

export class Job extends model('TestJob', {
  _id: objectId,
  title: text,
  level: int,
  status: opt(int),
  docStatus: opt(int),
  rank: opt(double),
  isWhole: opt(bool),
  time: indexed(opt(date)),
  day: indexed(opt(text)),
  seriesId: indexed(opt(text)),
  remark: opt(text),
  pictures: list(text),
  skipped: list(date),
  steps: list(embedded('TestStep')),
  repeat: opt(embedded('TestRepeat')),
  reminder: dictionary<Reminder>(),
  label: link('TestLabel'),
  owner: link('TestPerson'),
}) {}

export class Series extends model('TestSeries', {
  _id: objectId,
  master: link('TestJob'),
  jobs: list(link('TestJob')),
}) {}

export const testSchema = [Person, Label, Step, Repeat, Job, Series];

declare module './schema.ts' {
  interface Classes {
    TestPerson: Person;
    TestLabel: Label;
    TestStep: Step;
    TestRepeat: Repeat;
    TestJob: Job;
    TestSeries: Series;
  }
}

/** The n-th of a row of made-up ids. */
export const testId = (n: number): string => n.toString(16).padStart(24, '0');
