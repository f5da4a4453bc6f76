import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { Tag } from '#core/schema/Tag.ts';
import { openTestRealm, type TestRealm } from '#core/testing/openTestRealm.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import {
  activeObjects,
  createModel,
  deleteModel,
  hardDeleteModel,
  queryModel,
  updateModel,
} from './recordLayer.ts';

const NOON = new Date('2025-03-07T12:00:00.000Z');
const PENDING = { status: 0, failureCount: 0, retryTime: null };

let setup: TestRealm;
let tag: Tag;

beforeEach(async () => {
  vi.useFakeTimers({ now: NOON, toFake: ['Date'] });
  setup = await openTestRealm();
  tag = setup.realm.write(() => createModel(Tag, { _id: newObjectId(), title: '工作', color: '#123456' }));
});
afterEach(() => vi.useRealTimers());

const write = <T>(change: () => T): T => setup.realm.write(change);
const secondsLater = (seconds: number) => vi.setSystemTime(NOON.getTime() + seconds * 1000);

test('a new record is owned, present and pending', () => {
  expect(tag).toMatchObject({
    createdBy: setup.user,
    createdAt: NOON,
    updatedAt: NOON,
    docStatus: 0,
    softDeletedAt: null,
    serverUpdatedAt: null,
    syncInfo: PENDING,
  });
});

test('a change is pending again and forgets the last failure', () => {
  write(() => (tag.syncInfo = { status: 2, failureCount: 3, retryTime: 5, lastError: '上传失败' }));
  secondsLater(5);
  write(() => updateModel(tag, { title: '家' }));
  expect(tag.title).toBe('家');
  expect(tag.updatedAt).toEqual(new Date(NOON.getTime() + 5000));
  expect(tag.createdAt).toEqual(NOON);
  expect(tag.syncInfo).toEqual(PENDING);
});

test('a change beats the version that it was made on, also with a slow clock', () => {
  secondsLater(-3600);
  write(() => updateModel(tag, { title: '家', updatedAt: new Date(0) }));
  expect(tag.updatedAt.getTime()).toBe(NOON.getTime() + 1);
  write(() => deleteModel(tag));
  expect(tag.updatedAt.getTime()).toBe(NOON.getTime() + 2);
});

test('null clears, no value leaves alone and is reported', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  write(() => updateModel(tag, { titleColor: '#ffffff' }));
  write(() => updateModel(tag, { title: undefined, titleColor: null }));
  expect([tag.title, tag.titleColor]).toEqual(['工作', null]);
  expect(warn).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('title'));
});

describe.each([
  { name: 'soft', remove: deleteModel, docStatus: 99 },
  { name: 'hard', remove: hardDeleteModel, docStatus: 100 },
])('$name delete', ({ remove, docStatus }) => {
  test('hides the record and leaves it to be synchronised', () => {
    write(() => remove(tag));
    expect(tag).toMatchObject({ docStatus, softDeletedAt: NOON, syncInfo: PENDING });
    expect(queryModel(Tag, tag._id)).toBeNull();
    expect(activeObjects(setup.realm, Tag).length).toBe(0);
  });
});

test('creating with the key of a deleted record brings it back, newer than its deletion', () => {
  write(() => deleteModel(tag));
  const deletedAt = tag.updatedAt;
  const again = write(() => createModel(Tag, { _id: tag._id, title: '新', color: '#000000' }));
  expect(again).toBe(tag);
  expect(again).toMatchObject({ title: '新', docStatus: 0, softDeletedAt: null, syncInfo: PENDING });
  expect(again.updatedAt.getTime()).toBeGreaterThan(deletedAt.getTime());
});
