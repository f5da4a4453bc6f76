/*
 * Runs the writing functions against a test database that is opened anew before each test. The
 * tests cover partial updates and updates after a deletion, the link between a task and its
 * anniversary, and the calendar day of a saved date when the time zone changes. The last of these
 * sets `process.env.TZ` for the whole process, so the zone is put back after each test.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { formatDateToYMD } from '#core/dates/day.ts';
import { queryTaskDoc, updateTaskDoc } from '#core/records/taskDocs.ts';
import { Anniversary } from '#core/schema/Anniversary.ts';
import { openTestRealm, type TestRealm } from '#core/testing/openTestRealm.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { fillRingingDevice } from '#tasks/testing/ringing.ts';
import { addTask } from '#tasks/testing/taskFixtures.ts';
import {
  createAnniversaryDoc,
  deleteAnniversary,
  queryAnniversaryDoc,
  saveAnniversary,
  updateAnniversaryDoc,
} from './anniversaryDocs.ts';

let realm: TestRealm['realm'];
/**
 * Read when the module loads, before a test can change it.
 */
const machineZone = process.env.TZ;
afterEach(() => {
  // Assigning undefined to an entry of `process.env` would store the text "undefined", so a zone
  // that was not set has to be deleted.
  if (machineZone === undefined) delete process.env.TZ;
  else process.env.TZ = machineZone;
});

beforeEach(async () => {
  ({ realm } = await openTestRealm());
  await fillRingingDevice();
});

/**
 * `createAnniversaryDoc` opens no transaction of its own, hence the `realm.write` around it.
 */
const add = (fields: { taskid?: string } = {}): Anniversary =>
  realm.write(() =>
    createAnniversaryDoc({
      _id: newObjectId(),
      title: '生日',
      date: new Date('2020-05-01T10:00:00'),
      reminderConfig: {},
      ...fields,
    }),
  );

test('saving keeps what another device has changed meanwhile, and refuses what it has deleted', () => {
  const anniversary = add();
  realm.write(() => updateAnniversaryDoc(anniversary, { title: '妈妈的生日', isLunar: true }));
  // Passes `repeat` alone, as the editor does for a single edit; the title and calendar written
  // just before must survive.
  expect(saveAnniversary(realm, anniversary._id, { repeat: 3 })).toBe(true);
  expect(anniversary).toMatchObject({ title: '妈妈的生日', isLunar: true, repeat: 3 });

  deleteAnniversary(realm, anniversary);
  expect(saveAnniversary(realm, anniversary._id, { title: '爸爸的生日' })).toBe(false);
  expect(queryAnniversaryDoc(anniversary._id)).toBeNull();
});

test('with an anniversary goes the link of its task, whether there still is one or not', () => {
  const task = addTask(null);
  // The second `taskid` is a fresh id that belongs to no task, so unlinking has to cope with
  // finding nothing.
  const [linked, orphan] = [add({ taskid: task._id }), add({ taskid: newObjectId() })];
  realm.write(() => updateTaskDoc(task, { anniversaryId: linked._id }));
  for (const anniversary of [linked, orphan]) deleteAnniversary(realm, anniversary);
  expect(queryTaskDoc(task._id)?.anniversaryId).toBeNull();
  expect([linked, orphan].map(({ _id }) => queryAnniversaryDoc(_id))).toEqual([null, null]);
});

test.each([
  ['Asia/Shanghai', 'America/Los_Angeles'],
  ['Europe/Berlin', 'Asia/Shanghai'],
  ['Pacific/Auckland', 'Pacific/Auckland'],
])('a birthday that was written down in %s, early or late, lies on its day in %s', (home, away) => {
  // Just after and just before midnight the UTC day can differ from the local one. 00:10 on the
  // 5th in Shanghai is 16:10 UTC on the 4th, still the 4th in Los Angeles. Saved as 11:00 UTC on
  // the 5th, it reads there as 03:00 on the 5th. In Auckland, 13 hours ahead in January, 11:00 UTC
  // is already the 6th, so the date is kept as it was.
  for (const clock of ['00:10', '10:00', '23:50']) {
    process.env.TZ = home;
    const title = `${home} ${clock}`;
    saveAnniversary(realm, undefined, { title, date: new Date(`2020-01-05T${clock}`) });
    // The zone changes after saving and before formatting, so the same stored instant is read as
    // it would be after a journey.
    process.env.TZ = away;
    const [saved] = realm.objects(Anniversary).filtered('title == $0', title);
    expect(formatDateToYMD(saved!.date)).toBe('2020-01-05');
  }
});
