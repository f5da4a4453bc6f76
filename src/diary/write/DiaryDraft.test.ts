import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { toast } from '#core/ports.ts';
import { createDiaryDoc, deleteDiaryDoc, updateDiaryDoc } from '#core/records/journalDocs.ts';
import type { Diary } from '#core/schema/Diary.ts';
import { openTestRealm, type TestRealm } from '#core/testing/openTestRealm.ts';
import { diariesOf } from '#diary/diaryEntries.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { DiaryDraft } from './DiaryDraft.ts';

const DAY = '2026-03-10';
const date = new Date(2026, 2, 10, 9).getTime();
const error = vi.fn();
let opened: TestRealm;

beforeEach(async () => {
  vi.useFakeTimers();
  error.mockClear();
  toast.fill({ error, success: vi.fn(), info: vi.fn() });
  opened = await openTestRealm();
});
afterEach(() => vi.useRealTimers());

/** As if a sync had brought it. */
function receive(content: string, dateString = DAY): Diary {
  const entry = { _id: newObjectId(), content, date: new Date(date), dateString, images: [] };
  return opened.realm.write(() => createDiaryDoc(entry));
}

const contents = () => diariesOf(opened.realm, opened.user).items.map(({ content }) => content);

test('a text is saved soon after the last key, without the blanks that the field keeps', () => {
  const draft = new DiaryDraft(opened, { date });
  draft.change('下雨了 ');
  vi.advanceTimersByTime(799);
  expect(contents()).toEqual([]);
  vi.advanceTimersByTime(1);
  expect(contents()).toEqual(['下雨了']);
  expect(draft.text).toBe('下雨了 ');
  draft.change('下雨了 \n');
  draft.words.save();
  expect([contents(), draft.text]).toEqual([['下雨了'], '下雨了 \n']);
});

test('looking at a day changes nothing, whatever comes meanwhile', () => {
  const draft = new DiaryDraft(opened, { date });
  expect(draft.text).toBe('');
  const entry = receive('晴');
  expect(draft.text).toBe('晴');
  opened.realm.write(() => updateDiaryDoc(entry, { content: '晴，有风' }));
  expect([draft.words.save(), draft.text, contents()]).toEqual([true, '晴，有风', ['晴，有风']]);
});

test('an entry that arrives while somebody writes gets a page of its own', () => {
  const draft = new DiaryDraft(opened, { date });
  draft.change('手机上写的');
  const other = receive('平板上写的');
  draft.words.save();
  expect(draft.text).toBe('手机上写的');
  expect(contents()).toEqual(['平板上写的', '手机上写的']);
  expect(new DiaryDraft(opened, { date, diaryId: other._id }).text).toBe('平板上写的');
});

test('what another device adds while somebody writes stays beside it', () => {
  const entry = receive('晴');
  const draft = new DiaryDraft(opened, { date });
  draft.change('晴，有风');
  opened.realm.write(() => updateDiaryDoc(entry, { content: '晴，去了公园' }));
  draft.change('晴，有风，冷');
  draft.words.save();
  expect([contents(), draft.text]).toEqual([['晴，去了公园，有风，冷'], '晴，有风，冷']);
  draft.words.leave();
  expect(draft.text).toBe('晴，去了公园，有风，冷');
});

test('a text whose entry was deleted meanwhile goes into a new one', () => {
  const entry = receive('晴');
  const draft = new DiaryDraft(opened, { date });
  draft.change('晴，有风');
  opened.realm.write(() => deleteDiaryDoc(entry));
  draft.words.save();
  expect(contents()).toEqual(['晴，有风']);
  // Nothing waits any more: a second deletion is final.
  opened.realm.write(() => deleteDiaryDoc(diariesOf(opened.realm, opened.user).items[0]!));
  expect([draft.words.leave(), draft.text, contents()]).toEqual([true, '', []]);
});

test('where the day has another entry than the deleted one, what is written goes on with that', () => {
  receive('手机上写的');
  const entry = receive('平板上写的');
  const draft = new DiaryDraft(opened, { date, diaryId: entry._id });
  opened.realm.write(() => deleteDiaryDoc(entry));
  draft.change(`${draft.text}，冷`);
  draft.words.leave();
  expect(contents()).toEqual(['手机上写的，冷']);
});

test('another day shows its own text, and only after that of the first is safe', () => {
  receive('昨天', '2026-03-09');
  const draft = new DiaryDraft(opened, { date });
  draft.change('今天');
  const write = vi.spyOn(opened.realm, 'write').mockImplementationOnce(() => {
    throw new Error('no room');
  });
  vi.spyOn(console, 'error').mockImplementationOnce(() => {});
  expect(draft.showDay('2026-03-09')).toBe(false);
  expect(error).toHaveBeenCalledWith({ text1: '保存失败，请重试' });
  expect([draft.day, draft.text]).toEqual([DAY, '今天']);
  write.mockRestore();
  expect(draft.showDay('2026-03-09')).toBe(true);
  expect([draft.text, contents()]).toEqual(['昨天', ['昨天', '今天']]);
});

test('an input method is not disturbed, until the diary locks in the middle of a word', () => {
  const entry = receive('晴');
  const draft = new DiaryDraft(opened, { date });
  draft.change('晴，duo');
  draft.words.save();
  opened.realm.write(() => updateDiaryDoc(entry, { content: '晴，duo，平板上写的' }));
  expect(draft.text).toBe('晴，duo');
  draft.words.leave();
  opened.realm.write(() => updateDiaryDoc(entry, { content: '多云' }));
  expect(draft.text).toBe('多云');
});

test('pictures for an empty day get an entry, and what is written then joins them', () => {
  const draft = new DiaryDraft(opened, { date });
  const id = draft.idForPictures;
  draft.showDay('2026-03-11');
  draft.keepPictures(id, DAY);
  draft.showDay(DAY);
  expect(draft.entry?._id).toBe(id);
  draft.change('照片里是谁');
  draft.words.save();
  expect([contents(), draft.idForPictures]).toEqual([['照片里是谁'], id]);
});
