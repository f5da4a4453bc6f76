import { autorun } from 'mobx';
import { afterAll, expect, test } from 'vitest';
import { readObserver } from '#platform/objectdb/records/readObserver.ts';
import { Database } from './Database.ts';
import { observeRecords } from './observeRecords.ts';
import { Job, Label, testId, testSchema } from './testClasses.ts';

observeRecords();
afterAll(() => {
  readObserver.current = null;
});

test('what reads records runs again when they change, and when a missing link target arrives', async () => {
  const database = await Database.open({ schema: testSchema, schemaVersion: 1 });
  const job = database.write(() =>
    database.create(Job, {
      _id: testId(1),
      title: 'a',
      level: 0,
      label: testId(2) as never,
      steps: [{ title: 'step', status: 1, madeAt: new Date(0) }],
    }),
  );
  const [step] = job.steps;
  const seen: string[] = [];
  const stop = autorun(() => seen.push(`${job.title} ${job.label?.title}`));
  const stopStep = autorun(() => seen.push(`step ${step!.status}`));
  expect(seen.splice(0)).toEqual(['a undefined', 'step 1']);
  database.write(() => {
    job.title = 'b';
    job.title = 'c';
  });
  expect(seen.splice(0)).toEqual(['c undefined', 'step 1']);
  const label = database.write(() => database.create(Label, { _id: testId(2), title: 'l' }));
  expect(seen.splice(0)).toEqual(['c l']);
  database.write(() => (label.title = 'm'));
  expect(seen.splice(0)).toEqual(['c m']);
  database.write(() => (step!.status = 2));
  expect(seen.splice(0)).toEqual(['c m', 'step 2']);
  stop();
  stopStep();
});
