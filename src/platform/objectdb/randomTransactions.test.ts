// Random transactions, rollbacks, failing saves and reopenings: at every moment each live set must equal a plain filter
// over all records, and the changes that listeners heard must lead from the first state to the present one.
import { beforeAll, expect, test } from 'vitest';
import { Database, type Storage } from './Database.ts';
import { databaseNotices } from './databaseNotices.ts';
import { memoryStorage } from './memoryStorage.ts';
import type { Results } from './Results.ts';
import { Job, Label, Person, type Repeat, type Step, testId, testSchema } from './testClasses.ts';

const ROUNDS = 1500;
const ME = testId(1);

class Undo extends Error {}

interface Watched {
  results: Results<Job>;
  fits: (job: Job) => boolean;
  /** The set as the changes that were heard make it. */
  heard: readonly string[];
}

const isPresent = (record: { docStatus: number | null }): boolean =>
  record.docStatus === null || record.docStatus <= 90;

const queries: [query: string, args: unknown[], fits: (job: Job) => boolean][] = [
  ['docStatus <= 90 OR docStatus = NULL', [], isPresent],
  ['day >= $0 AND day < $1', ['05', '09'], ({ day }) => day !== null && day >= '05' && day < '09'],
  [
    'time >= $0 AND time < $1',
    [new Date(3e8), new Date(6e8)],
    ({ time }) => time !== null && +time >= 3e8 && +time < 6e8,
  ],
  ['title CONTAINS[c] $0', ['T12'], ({ title }) => title.includes('t12')],
  ['remark CONTAINS $0', [''], ({ remark }) => remark !== null],
  ['status != 9 AND (status == nil || status == 1)', [], ({ status }) => status === null || status === 1],
  [
    'label != null AND (label.docStatus <= $0 OR label.docStatus == null)',
    [90],
    ({ label }) => label !== null && isPresent(label),
  ],
  [
    'seriesId == $0 OR seriesId == $1',
    ['r1', 'r2'],
    ({ seriesId }) => seriesId === 'r1' || seriesId === 'r2',
  ],
  [
    'owner == $0 AND seriesId IN $1',
    [ME, ['r0', 'r1']],
    (job) => job.owner !== null && ['r0', 'r1'].includes(job.seriesId!),
  ],
];

/** Numbers from 0 up to a limit, the same ones for the same seed. */
function randomNumbers(seed: number): (limit: number) => number {
  let state = seed;
  return (limit) => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) % limit;
  };
}

beforeAll(() => {
  databaseNotices.fill({
    saveFailed() {},
    saveRecovered() {},
    partlyLost() {},
    storageMayBeCleared() {},
    takenOver() {},
  });
});

test.each([1, 2, 3])('seed %i', async (seed) => {
  const random = randomNumbers(seed);
  const someText = (prefix: string, limit: number) => (random(3) ? prefix + random(limit) : null);
  const storage = unreliable(memoryStorage(), () => random(7) === 0);
  let database = await openDatabase(storage);
  let watched = watchAll(database);
  let heardCommits = 0;
  database.write(() => database.create(Person, { _id: ME, name: '我' }));

  const changeSomething = (): void => {
    const jobs = database.objects(Job).items;
    const labels = database.objects(Label).items;
    const job = jobs[random(jobs.length || 1)];
    const label = labels[random(labels.length || 1)];
    const kind = random(16);
    if (!job || kind < 3) {
      database.create(
        Job,
        {
          _id: testId(100 + random(400)),
          title: `t${random(50)}`,
          level: 0,
          day: someText('0', 10),
          time: random(3) ? new Date(random(1e9)) : null,
          status: random(3) || null,
          owner: random(2) ? database.find(Person, ME) : null,
        },
        'modified',
      );
    } else if (kind === 3) database.delete(job);
    else if (kind === 4) job.day = someText('0', 10);
    else if (kind === 5) job.time = random(3) ? new Date(random(1e9)) : null;
    else if (kind === 6) job.label = random(2) ? (label ?? null) : null;
    else if (kind === 7) job.seriesId = someText('r', 4);
    else if (kind === 8) job.docStatus = random(2) ? 99 : null;
    else if (kind === 9) job.remark = someText('r', 4);
    else if (kind === 10) job.pictures = random(3) ? [...job.pictures, `p${random(9)}`] : [];
    else if (kind === 11)
      job.reminder = random(3) ? { ...job.reminder, [random(3)]: new Date(random(9)) } : {};
    else if (kind === 12) job.steps = random(3) ? [...job.steps, newStep(random(9))] : job.steps.slice(1);
    else if (kind === 13 && job.steps.length > 0) job.steps[random(job.steps.length)]!.status = random(9);
    else if (kind === 14) job.repeat = random(3) ? newRepeat(random(9)) : null;
    else if (kind === 15 && job.repeat) job.repeat.weekdays = [random(7)];
    else if (!label || random(2))
      database.create(Label, { _id: testId(5000 + random(30)), title: 'l' }, 'modified');
    else if (random(3)) label.docStatus = random(2) ? 99 : 0;
    else database.delete(label);
  };

  for (let round = 0; round < ROUNDS; round++) {
    const isUndone = random(5) === 0;
    const before = isUndone && stateOf(database);
    try {
      database.write(() => {
        database.afterCommit(() => heardCommits++);
        for (let change = random(round % 50 === 0 ? 200 : 4); change >= 0; change--) changeSomething();
        if (random(4) === 0) expectExact(database, [watched[random(watched.length)]!]);
        if (isUndone) throw new Undo();
      });
    } catch (error) {
      if (!(error instanceof Undo)) throw error;
      expect(stateOf(database)).toBe(before);
    }
    expect(heardCommits).toBe(isUndone ? 0 : 1);
    heardCommits = 0;
    if (random(3)) await Promise.resolve();
    if (random(4) === 0) expectExact(database, watched);
    if (round % 300 === 299) {
      await Promise.resolve();
      expectHeardAll(watched);
      while (!(await database.saved()));
      const saved = stateOf(database);
      await database.close();
      database = await openDatabase(storage);
      expect(stateOf(database)).toBe(saved);
      watched = watchAll(database);
    }
  }
});

/** What is assigned to a record may be a plain object. */
const newStep = (status: number) => ({ title: 's', status, madeAt: new Date(0) }) as Step;
const newRepeat = (interval: number) => ({ interval }) as Repeat;

/** All records as text. */
const stateOf = (database: Database): string =>
  JSON.stringify([database.objects(Job).items, database.objects(Label).items]);

const openDatabase = (storage: Storage) => Database.open({ schema: testSchema, schemaVersion: 1, storage });

function unreliable(storage: Storage, fails: () => boolean): Storage {
  return {
    ...storage,
    save: (entries) => (fails() ? Promise.reject(new Error('the disk is full')) : storage.save(entries)),
  };
}

/** Every query over all records and over the present ones. */
function watchAll(database: Database): Watched[] {
  const all = database.objects(Job);
  const [present] = queries;
  return queries.flatMap(([query, args, fits]) => [
    watch(all.filtered(query, ...args), fits),
    watch(all.filtered(present![0]).filtered(query, ...args), (job) => isPresent(job) && fits(job)),
  ]);
}

function watch(results: Results<Job>, fits: (job: Job) => boolean): Watched {
  const watched: Watched = { results, fits, heard: results.items.map(ownValues) };
  results.subscribe(({ items, insertions, newModifications, deletions }) => {
    const deleted = new Set(deletions);
    const heard = watched.heard.filter((_, index) => !deleted.has(index));
    for (const index of insertions) heard.splice(index, 0, ownValues(items[index]!));
    for (const index of newModifications) heard[index] = ownValues(items[index]!);
    watched.heard = heard;
  });
  return watched;
}

/** Without linked records: their changes are none of the job. */
function ownValues(job: Job): string {
  const { label: _label, owner: _owner, ...own } = job.toPlain();
  return JSON.stringify(own);
}

const idsOf = (jobs: readonly Job[]): string[] => jobs.map((job) => job._id);

function expectExact(database: Database, watched: readonly Watched[]): void {
  const all = database.objects(Job).items;
  for (const { results, fits } of watched) expect(idsOf(results.items)).toEqual(idsOf(all.filter(fits)));
}

function expectHeardAll(watched: readonly Watched[]): void {
  for (const { results, heard } of watched) expect(heard).toEqual(results.items.map(ownValues));
}
