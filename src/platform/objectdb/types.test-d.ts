// Checked by the type checker only: what follows from the one description of a class.
import { expectTypeOf } from 'vitest';
import type { Database } from './Database.ts';
import { Job, type Label, type Person } from './testClasses.ts';

export function recordTypes(database: Database, job: Job, owner: Person): void {
  expectTypeOf<typeof job.title>().toEqualTypeOf<string>();
  expectTypeOf<typeof job.status>().toEqualTypeOf<number | null>();
  expectTypeOf<typeof job.time>().toEqualTypeOf<Date | null>();
  expectTypeOf<typeof job.label>().toEqualTypeOf<Label | null>();
  expectTypeOf<typeof job.pictures>().toEqualTypeOf<readonly string[]>();
  expectTypeOf<ReturnType<typeof database.find<typeof Job>>>().toEqualTypeOf<Job | null>();

  job.owner = owner;
  job.owner.greet();
  job.steps[0]!.status = 2;
  job.reminder = { at: new Date(), type: 1 };
  // @ts-expect-error -- another type
  job.title = 5;
  // @ts-expect-error -- keys do not change
  job._id = owner._id;
  // @ts-expect-error -- lists are replaced, not changed in place
  job.pictures.push('a');
  // @ts-expect-error -- no such property
  job.nothing = 1;

  const base = { _id: 'x', title: 'a', level: 1 };
  database.create(Job, {
    ...base,
    time: '2025-03-01',
    owner,
    steps: [{ title: 's', status: 1, madeAt: new Date() }],
  });
  // @ts-expect-error -- the level is missing
  database.create(Job, { _id: 'x', title: 'a' });
  // @ts-expect-error -- embedded objects need their required values too
  database.create(Job, { ...base, steps: [{ title: 's' }] });

  for (const found of database.objects(Job).filtered('level == $0', 1).sorted('time')) found.title.trim();
  // @ts-expect-error -- no such property
  database.objects(Job).sorted('nothing');
}
