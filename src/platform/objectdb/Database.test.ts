/*
 * Checks the database through its public calls: creating and changing records, links between them,
 * live collections, plain copies and callbacks after a commit. Every test gets a new database
 * without storage, so records live in memory and the same small ids can be used again. Records are
 * changed inside `write`, and results are then read straight from the record objects, which stay
 * live. Collections show a change at once, but their listeners hear of it in a later microtask, so
 * tests await `heard()` between a write and what they expect of a listener.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { Database } from './Database.ts';
import type { Changes } from './Results.ts';
import { Job, Label, Person, Series, Step, testId, testSchema } from './testClasses.ts';

let database: Database;

// The path is a mere label here: without storage nothing outlasts the database, so opening the
// same path again starts empty.
beforeEach(async () => {
  database = await Database.open({ path: '/db/test', schema: testSchema, schemaVersion: 7 });
});

/**
 * Opens a transaction of its own, so it can't be called inside `write`, where the tests use
 * `database.create` instead. The values in `more` come last and replace the title and level given
 * here. A second call with the same number throws, as the key is taken.
 */
const create = (n: number, more: Partial<Parameters<typeof database.create<typeof Job>>[1]> = {}): Job =>
  database.write(() => database.create(Job, { _id: testId(n), title: `job ${n}`, level: 0, ...more }));

/**
 * Joins the titles without a gap, so that with titles of one letter the order can be compared as
 * one word, such as "abc".
 */
const titlesOf = (jobs: Iterable<Job>) => Array.from(jobs, ({ title }) => title).join('');

/** Listeners run in microtasks. */
const heard = () => Promise.resolve();

test('tells what it was opened with', async () => {
  expect(database).toMatchObject({
    path: '/db/test',
    schemaVersion: 7,
    isClosed: false,
    isInTransaction: false,
  });
  expect(database.schema.map(({ modelName }) => modelName).slice(0, 3)).toEqual([
    'TestPerson',
    'TestLabel',
    'TestStep',
  ]);
  // The flag is read while the function runs, and `write` hands its result through. Outside, the
  // same flag was false.
  expect(database.write(() => database.isInTransaction)).toBe(true);
  await database.close();
  expect(database.isClosed).toBe(true);
  expect(() => database.write(() => {})).toThrow('closed');
});

describe('creating', () => {
  test('keeps every kind of value', () => {
    const time = new Date('2025-03-01T08:09:10.123Z');
    // Dates may be given as a Date or as ISO text. `time` goes in as text and is read as a Date,
    // and toPlain turns it into text again, also inside the dictionary.
    const job = create(1, {
      time: time.toISOString(),
      rank: 0.5,
      pictures: ['a'],
      skipped: [time],
      steps: [{ title: '第一步', status: 1, madeAt: time }],
      repeat: { interval: 2, weekdays: [1, 5] },
      reminder: { at: time, left: undefined as never },
    });
    expect(job.time).toEqual(time);
    expect(job.skipped).toEqual([time]);
    expect(job.steps[0]).toBeInstanceOf(Step);
    expect(job.steps[0]!.madeAt).toEqual(time);
    expect(job.repeat!.weekdays).toEqual([1, 5]);
    expect(job.reminder).toEqual({ at: time });
    expect(job.toPlain()).toMatchObject({
      _id: testId(1),
      time: time.toISOString(),
      reminder: { at: time.toISOString() },
    });
  });

  test('leaves what is not given empty', () => {
    const job = create(1);
    // What holds a single value reads null when empty. Lists and dictionaries read as empty ones
    // instead, so code can loop over them without a check for null.
    expect([job.status, job.time, job.repeat, job.owner]).toEqual([null, null, null, null]);
    expect([job.pictures, job.steps, job.reminder]).toEqual([[], [], {}]);
  });

  test.each([
    ['level is missing', { _id: testId(2), title: 'x' }, /level takes int, not no value/],
    ['a required value is null', { _id: testId(2), title: null, level: 0 }, /title takes string/],
    ['a type is wrong', { _id: testId(2), title: 'x', level: 1.5 }, /level takes int/],
    ['a date is none', { _id: testId(2), title: 'x', level: 1, time: 'soon' }, /time takes date/],
    ['the key is no object id', { _id: '../x', title: 'x', level: 1 }, /_id takes objectId/],
    ['a link is no id', { _id: testId(2), title: 'x', level: 1, owner: {} }, /owner takes link/],
    [
      'a dictionary holds an object',
      { _id: testId(2), title: 'x', level: 1, reminder: { a: {} } },
      /reminder takes/,
    ],
    [
      'a dictionary holds no real date',
      { _id: testId(2), title: 'x', level: 1, reminder: { a: new Date(Number.NaN) } },
      /reminder takes/,
    ],
    ['the key is taken', { _id: testId(1), title: 'x', level: 1 }, /exists/],
  ])('fails as a whole when %s', (_case, data, message) => {
    // This record takes the key that the last case tries to use again. It is also the one record
    // that must be left after each failure, hence the length of 1.
    create(1);
    expect(() => database.write(() => database.create(Job, data as never))).toThrow(message);
    expect(database.objects(Job).length).toBe(1);
  });

  test('in "modified" mode updates what differs and ignores unknown keys', async () => {
    const steps = [{ title: '第一步', status: 1, madeAt: new Date(0) }];
    const job = create(1, { status: 1, day: '2025-03-01', steps, reminder: { at: new Date(0) } });
    const [step] = job.steps;
    const changes = vi.fn();
    database.objects(Job).subscribe(changes);
    const upsert = (data: object) =>
      database.write(() => database.create(Job, { _id: testId(1), ...data } as never, 'modified'));

    // Everything known equals what is stored; the date is another object with the same time.
    // `toString` is a name that every object inherits, so it must not pass for a property of the
    // class. As nothing differs, nothing is written and no listener is called.
    upsert({ title: 'job 1', steps, reminder: { at: new Date(0) }, unknown: 1, toString: 2 });
    await heard();
    expect(changes).not.toHaveBeenCalled();
    // An embedded object that did not change stays the very same object, so references to it
    // remain good.
    expect(job.steps[0]).toBe(step);

    // An explicit null empties a property, while one that is left out, such as `day`, keeps its
    // value. Three properties change in one commit, which makes one notice.
    upsert({ status: null, time: '2025-03-01T00:00:00.000Z', reminder: { at: '1970-01-01T00:00:00.000Z' } });
    await heard();
    expect(changes).toHaveBeenCalledOnce();
    expect(job).toMatchObject({ status: null, day: '2025-03-01', time: new Date('2025-03-01') });
    // A declared date property turns text into a Date, but a dictionary has no declared type for
    // its entries, so text stays text, even where a Date stood before.
    expect(job.reminder.at).toBe('1970-01-01T00:00:00.000Z');
  });
});

describe('changing', () => {
  test('assigns properties in a transaction only', () => {
    const job = create(1, { pictures: ['a', 'b'], reminder: { a: 1 } });
    expect(() => (job.title = 'x')).toThrow('transaction');
    database.write(() => {
      job.title = 'x';
      job.pictures = ['c'];
      job.reminder = { b: 2 };
      // Assigning the key that the record already has is allowed, so whole objects can be copied
      // onto a record. Another key throws, as the last line of this test shows.
      Object.assign(job, { surprise: 1, _id: testId(1) });
    });
    expect(job).toMatchObject({ title: 'x', pictures: ['c'], reminder: { b: 2 } });
    expect(() => database.write(() => Object.assign(job, { _id: testId(2) }))).toThrow('key');
  });

  test('writes embedded objects in place and lets them go with their owner', () => {
    const madeAt = new Date(0);
    const job = create(1, {
      repeat: { interval: 1 },
      steps: [
        { title: 'a', status: 1, madeAt },
        { title: 'b', status: 1, madeAt },
      ],
    });
    const [first, second] = job.steps;
    database.write(() => {
      job.repeat!.interval = 3;
      second!.status = 2;
      // The new list is made of step objects that the record already holds. The one left out is
      // removed and refuses writes from then on; the other stays, with the status 2 set just
      // before.
      job.steps = job.steps.filter((step) => step !== first);
    });
    expect(job.repeat!.interval).toBe(3);
    expect(job.steps).toMatchObject([{ title: 'b', status: 2, madeAt }]);
    expect(first!.isValid()).toBe(false);
    expect(() => database.write(() => (first!.status = 2))).toThrow('removed');

    const [kept] = job.steps;
    // Embedded objects have no life of their own: removing the job also ends the step that was
    // still in its list.
    database.write(() => database.delete(job));
    expect(kept!.isValid()).toBe(false);
  });

  test('is undone when the function throws or is asynchronous', () => {
    const job = create(1, { seriesId: 'r', steps: [{ title: 'a', status: 1, madeAt: new Date(0) }] });
    const open = database.objects(Job).filtered('seriesId == "r"');
    const fail = () =>
      database.write(() => {
        job.steps[0]!.status = 2;
        job.seriesId = null;
        database.create(Job, { _id: testId(2), title: 'new', level: 0, seriesId: 'r' });
        database.delete(job);
        // Inside the transaction the query already follows the changes: the job has left it and
        // the new record has entered. The throw below must turn back all four steps, embedded
        // status and removal included.
        expect(open.items.map(({ title }) => title)).toEqual(['new']);
        throw new Error('no');
      });
    expect(fail).toThrow('no');
    expect(open.items).toEqual([job]);
    expect(job.steps[0]!.status).toBe(1);
    expect(database.find(Job, testId(2))).toBeNull();
    // An async function runs up to its first await at once, so the title is already assigned when
    // `write` sees the promise and throws. The old title shows that this was undone too.
    expect(() => database.write(async () => (job.title = 'x'))).toThrow('synchronous');
    expect(job.title).toBe('job 1');
    expect(() => database.write(() => database.write(() => {}))).toThrow('write transaction');
  });
});

describe('links', () => {
  test('wait for a record that has not arrived', () => {
    // Plain ids stand in for records that don't exist yet, as when a record arrives before those
    // that it links to.
    const series = database.write(() =>
      database.create(Series, {
        _id: testId(1),
        master: testId(2) as never,
        jobs: [testId(3), testId(2)] as never,
      }),
    );
    const named = database.objects(Series).filtered('master.title == "job 2"');
    // A missing target reads as null, is left out of a list and matches no query, but its id is
    // kept.
    expect([series.master, series.jobs, named.length]).toEqual([null, [], 0]);
    expect(database.linkId(series, 'master')).toBe(testId(2));
    const job = create(2);
    // The arrival of job 2 fills both links and the query without a write to the series. Id 3 is
    // still missing, so the list has one job though it holds two ids.
    expect([series.master, series.jobs, named.length]).toEqual([job, [job], 1]);
    expect(database.linkIds(series, 'jobs')).toEqual([testId(3), testId(2)]);
  });

  test('resolve to a record that is only marked as deleted, and are emptied when it is removed', () => {
    const label = database.write(() => database.create(Label, { _id: testId(1), title: '重要' }));
    const job = create(2, { label });
    const series = database.write(() =>
      database.create(Series, { _id: testId(3), master: job, jobs: [job] }),
    );
    // A mark in docStatus is an ordinary change of a property, so the link still leads to the
    // label.
    database.write(() => (label.docStatus = 99));
    expect(job.label).toBe(label);
    database.write(() => database.delete([label, job]));
    expect([job.isValid(), series.master, series.jobs]).toEqual([false, null, []]);
    // Removal clears the stored ids as well. That differs from a target that has not arrived,
    // whose id is kept.
    expect([database.linkId(series, 'master'), database.linkIds(series, 'jobs')]).toEqual([null, []]);
  });

  test('are followed by queries at every change of the target', () => {
    const label = database.write(() => database.create(Label, { _id: testId(1), title: 'a' }));
    create(2, { label });
    const jobs = database.objects(Job).filtered('label.title == "b"');
    // Only the label is written, never the job, yet the query must find the job at "b", lose it at
    // "a" and find it again.
    const lengths = ['b', 'a', 'b'].map((title) => {
      database.write(() => (label.title = title));
      return jobs.length;
    });
    expect(lengths).toEqual([1, 0, 1]);
  });

  test('keep their target when it is removed and made again in one transaction', () => {
    const job = create(1);
    const series = database.write(() => database.create(Series, { _id: testId(2), master: job }));
    // A removal alone would empty the link. Here a record with the same id exists again when the
    // transaction ends, so the link leads to the new one.
    database.write(() => {
      database.delete(job);
      database.create(Job, { _id: testId(1), title: 'again', level: 0 });
    });
    expect(series.master!.title).toBe('again');
  });
});

test('a plain copy is the same object until the record or a linked one changes', () => {
  const owner = database.write(() => database.create(Person, { _id: testId(1), name: '小明' }));
  const job = create(2, { owner, steps: [{ title: 'a', status: 1, madeAt: new Date(0) }] });
  const copy = job.toPlain();
  // An unrelated new record must not replace the copy, so code may compare copies by identity to
  // see whether something changed. A change of the linked owner or of an embedded step does show
  // in the next copy.
  create(3);
  expect(job.toPlain()).toBe(copy);
  database.write(() => (owner.name = '小红'));
  expect(job.toPlain()).toMatchObject({ owner: { name: '小红' } });
  database.write(() => (job.steps[0]!.status = 2));
  expect(JSON.parse(JSON.stringify(job))).toMatchObject({ steps: [{ status: 2 }] });
});

describe('live collections', () => {
  test('sort by one property, empty values first, and stay sorted when filtered', () => {
    const titles = ['b', 'c', 'a'];
    titles.forEach((title, n) => create(n, { title, day: title === 'c' ? null : 'x' }));
    const sorted = database.objects(Job).sorted('title');
    expect(titlesOf(sorted)).toBe('abc');
    expect(titlesOf(database.objects(Job).sorted('title', true))).toBe('cba');
    // The empty day of "c" comes first. "b" and "a" have the same day and stay in the order in
    // which they were created.
    expect(titlesOf(database.objects(Job).sorted('day'))).toBe('cba');
    // Record 2 has the title "a". As "d" it moves from the first place to the last in a collection
    // that was sorted earlier.
    database.write(() => (database.find(Job, testId(2))!.title = 'd'));
    expect(titlesOf(sorted)).toBe('bcd');
    expect(titlesOf(sorted.filtered('day == "x"'))).toBe('bd');
  });

  test('tell listeners after the commit where the changes are', async () => {
    const [first, second] = [create(1, { status: 1 }), create(2, { status: 1 })];
    const open = database.objects(Job).filtered('status == 1');
    const all: Omit<Changes, 'items'>[] = [];
    // With true as the second argument the listener also gets a first call without changes.
    // `splice(0)` below empties the list as it reads it, so each check sees just the calls since
    // the previous one.
    const stop = open.subscribe(({ items: _items, ...changes }) => all.push(changes), true);
    await heard();
    expect(all.splice(0)).toEqual([{ insertions: [], newModifications: [], deletions: [] }]);

    const before = open.current();
    database.write(() => {
      first.status = 2;
      second.title = 'x';
      database.create(Job, { _id: testId(3), title: 'new', level: 0, status: 1 });
    });
    // The commit has happened and `current()` already gives a new list, but the listener has not
    // been called yet.
    expect(all).toEqual([]);
    expect(open.current()).not.toBe(before);
    await heard();
    // Before, the list was first, second; now it is second, new. The deletion 0 counts in the old
    // list, while the modification 0 and the insertion 1 count in the new one.
    expect(all.splice(0)).toEqual([{ insertions: [1], newModifications: [0], deletions: [0] }]);

    const current = open.current();
    // This job left the query when its status became 2, so a change of its title concerns no
    // listener of the query.
    database.write(() => (first.title = 'still done'));
    await heard();
    expect([open.current(), all]).toEqual([current, []]);
    stop();
    database.write(() => (second.title = 'y'));
    await heard();
    expect(all).toEqual([]);
  });

  test('a listener that joins between a commit and its notice is not told what it already saw', async () => {
    const jobs = database.objects(Job);
    const early = vi.fn();
    const late = vi.fn();
    jobs.subscribe(early);
    create(1);
    // The record is already there when this listener joins, though the notice for the first
    // listener is still on its way.
    jobs.subscribe(late);
    await heard();
    expect(early).toHaveBeenCalledOnce();
    expect(late).not.toHaveBeenCalled();
  });

  test('a look at a collection in a transaction that is undone hides no later change', async () => {
    const job = create(1);
    const jobs = database.objects(Job);
    const lookAndFail = () =>
      database.write(() => {
        // `current()` is called while the transaction is open, and the throw then undoes it. That
        // look must not make the later change of the title count as already seen.
        jobs.current();
        throw new Error('no');
      });
    expect(lookAndFail).toThrow('no');
    const changes = vi.fn();
    jobs.subscribe(changes);
    database.write(() => (job.title = 'x'));
    await heard();
    expect(changes).toHaveBeenCalledOnce();
  });

  test('a listener may write; that is told in the next round', async () => {
    const all: number[] = [];
    const jobs = database.objects(Job);
    jobs.subscribe(({ items }) => {
      all.push(items.length);
      // Listeners run outside the transaction, so this one may open its own. Lengths 1 and 2
      // create the ids 11 and 12, clear of the first id, and at 3 it stops.
      if (items.length < 3) create(items.length + 10);
    });
    create(1);
    // Each write of the listener leads to another round, so waiting for a single microtask would
    // not be enough.
    await vi.waitFor(() => expect(all).toEqual([1, 2, 3]));
  });
});

describe('afterCommit', () => {
  test('runs in order before write returns, may write, and survives a failing one', () => {
    // Keeps queued functions from running during the write: an error thrown from a microtask would
    // be uncaught and fail the test run. The real function is put back before the checks.
    const uncaught = vi.spyOn(globalThis, 'queueMicrotask').mockImplementation(() => {});
    const calls: string[] = [];
    const result = database.write(() => {
      database.afterCommit(() => {
        // The transaction is over by now, which is why `create`, with a `write` of its own, works
        // here.
        calls.push(`first ${database.isInTransaction}`);
        create(1);
      });
      database.afterCommit(() => {
        throw new Error('callback');
      });
      // Runs although the callback before it threw, and counts the record that the first callback
      // created.
      database.afterCommit(() => calls.push(`last ${database.objects(Job).length}`));
      calls.push('write');
      return 'result';
    });
    uncaught.mockRestore();
    expect(result).toBe('result');
    expect(calls).toEqual(['write', 'first false', 'last 1']);
  });

  test('is dropped at a rollback and runs at once outside a transaction', () => {
    const callback = vi.fn();
    const fail = () =>
      database.write(() => {
        database.afterCommit(callback);
        throw new Error('no');
      });
    expect(fail).toThrow('no');
    expect(callback).not.toHaveBeenCalled();
    // No transaction is open, so the callback has run by the time this call returns. The count of
    // one also shows that the dropped one did not come back.
    database.afterCommit(callback);
    expect(callback).toHaveBeenCalledOnce();
  });
});
