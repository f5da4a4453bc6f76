import { beforeAll, expect, test } from 'vitest';
import { Database } from '#platform/objectdb/Database.ts';
import { Job, Label, Person, Series, testId, testSchema } from '#platform/objectdb/testClasses.ts';

let database: Database;
let me: Person;

/** Jobs are told apart by their titles' first letters. */
beforeAll(async () => {
  database = await Database.open({ schema: testSchema, schemaVersion: 1 });
  database.write(() => {
    me = database.create(Person, { _id: testId(1), name: '我' });
    const gone = database.create(Label, { _id: testId(2), title: '旧', docStatus: 99 });
    const a = database.create(Job, {
      _id: testId(10),
      title: 'Alpha 100%',
      level: 1,
      status: 1,
      day: '2025-03-01',
      rank: -1.5,
      owner: me,
      label: gone,
      reminder: { status: 2, at: new Date(5000), note: null },
      pictures: ['a.png', 'b.png'],
    });
    database.create(Job, { _id: testId(11), title: 'b*a "买牛奶"', level: 2, docStatus: 99, isWhole: true });
    database.create(Job, {
      _id: testId(12),
      title: 'Cafe',
      level: 3,
      status: 9,
      time: new Date(5000),
      owner: testId(99) as never,
    });
    database.create(Series, { _id: testId(20), master: a, jobs: [a, testId(98) as never] });
    database.create(Series, { _id: testId(21) });
  });
});

const id = (n: number) => testId(n);

test.each<[query: string, args: unknown[], found: string]>([
  ['docStatus<=90 OR docStatus=NULL', [], 'AC'],
  ['docStatus <= 90', [], ''],
  ['docStatus > $0', [90], 'b'],
  ['status != 9', [], 'Ab'],
  ['status == $0', [null], 'b'],
  ['status == $0', [undefined], 'b'],
  ['status < $0 || status >= $0', [null], ''],
  ['status != nil && level < 3', [], 'A'],
  ['(status==nil || status==1) AND (day != nil AND day >= $0)', ['2025-01-01'], 'A'],
  ['status==nil OR status==1 AND level==7', [], 'b'],
  ['rank < -1', [], 'A'],
  ['isWhole == true', [], 'b'],
  ['isWhole != true', [], 'AC'],
  ['time == $0', [new Date(5000)], 'C'],
  ['time > $0', [new Date(4999)], 'C'],
  ['time >= $0 AND time < $1', [new Date(0), new Date(5000)], ''],
  ['day < $0', ['2025-03-02'], 'A'],
  ['title == "Cafe"', [], 'C'],
  ["title == 'Alpha 100%'", [], 'A'],
  [String.raw`title CONTAINS "\"买"`, [], 'b'],
  ['title CONTAINS $0', ['a'], 'AbC'],
  ['title CONTAINS $0', ['ALPHA'], ''],
  ['title contains[c] $0', ['ALPHA'], 'A'],
  ['title CONTAINS[c] $0', ['%'], 'A'],
  ['title CONTAINS[c] $0', ['*'], 'b'],
  ['title CONTAINS[c] $0', ['.'], ''],
  ['day CONTAINS[c] $0', [null], ''],
  ['title BEGINSWITH[c] $0', ['CAF'], 'C'],
  ['title BEGINSWITH[c] $0', ['a'], 'A'],
  ['level IN $0', [[1, 3, null]], 'AC'],
  ['status IN $0', [[null]], ''],
  ['status IN $0', [[]], ''],
  ['_id IN $0', [[id(12), id(10), id(77)]], 'AC'],
  ['_id > $0', [id(10)], 'bC'],
  ['_id == $0 AND status == 9', [id(12)], 'C'],
  ['reminder.@count == 0', [], 'bC'],
  ['reminder.status == 2', [], 'A'],
  ['reminder.status != 2', [], 'bC'],
  ['reminder.at <= $0', [new Date(5000)], 'A'],
  ['reminder.note == nil', [], 'AbC'],
  ['pictures.@count > 1', [], 'A'],
  ['label.docStatus > 90', [], 'A'],
  ['label == nil', [], 'bC'],
  ['owner == $0', [id(99)], 'C'],
  ['owner != nil', [], 'A'],
  ['owner._id == $0', [id(99)], ''],
  ['FALSEPREDICATE', [], ''],
  ['FALSEPREDICATE OR level == 3', [], 'C'],
])('%s %j finds %j', (query, args, found) => {
  const jobs = database.objects(Job).filtered(query, ...args);
  expect(jobs.items.map(({ title }) => title[0]).join('')).toBe(found);
});

test('a record as an argument, and links two deep', () => {
  expect(database.objects(Job).filtered('owner == $0', me).length).toBe(1);
  expect(database.objects(Job).filtered('owner IN $0', [me]).length).toBe(1);
  const series = database.objects(Series);
  expect(series.filtered('master.label._id == $0', id(2)).length).toBe(1);
  expect(series.filtered('master.owner == $0 AND master.title CONTAINS[c] "alpha"', me).length).toBe(1);
  expect(series.filtered('jobs.@count == 1').length).toBe(1);
});

test('lists of different texts are different queries', () => {
  const jobs = database.objects(Job);
  expect(jobs.filtered('title IN $0', ['Cafe,x']).length).toBe(0);
  expect(jobs.filtered('title IN $0', ['Cafe', 'x']).length).toBe(1);
  expect(jobs.filtered('level == $0', '3').length).toBe(0);
  expect(jobs.filtered('level == $0', 3).length).toBe(1);
});

test.each<[query: string, args: unknown[], message: RegExp]>([
  ['title ==', [], /unexpected "end"/],
  ['title = 1 title', [], /unexpected "title"/],
  ['(title == nil', [], /unexpected "end"/],
  ['title ~ 1', [], /unexpected "~ 1"/],
  ['nothing == 1', [], /has no nothing/],
  ['toString == 1', [], /has no toString/],
  ['title.length == 1', [], /has no title.length/],
  ['title == $1', ['x'], /\$1 is missing/],
  ['title IN $0', ['x'], /takes a list/],
  ['title == $0', [['x']], /takes one value/],
  ['title == $0', [{}], /cannot compare/],
])('%s is refused', (query, args, message) => {
  expect(() => database.objects(Job).filtered(query, ...args)).toThrow(message);
});
