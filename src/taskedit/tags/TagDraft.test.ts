import { beforeEach, expect, test, vi } from 'vitest';
import { toast } from '#core/ports.ts';
import { deleteModel } from '#core/records/recordLayer.ts';
import { createTagDoc, updateTagDoc } from '#core/records/taskDocs.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { openTestRealm } from '#core/testing/openTestRealm.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { ownTags, TAG_COLORS } from './ownTags.ts';
import { TagDraft } from './TagDraft.ts';

beforeEach(async () => {
  toast.fill({ error: vi.fn(), success: vi.fn(), info: vi.fn() });
  await openTestRealm();
});

const write = <T>(change: () => T): T => currentOwner().realm.write(change);
const addTag = (color: string, titleColor: string | null = '#000000') =>
  write(() => createTagDoc({ _id: newObjectId(), title: '家人', color, titleColor }));
const looks = () => ownTags().items.map(({ title, color, titleColor }) => [title, color, titleColor]);

test('a new tag takes the first free colour, and is made once', () => {
  const draft = new TagDraft(null);
  draft.setTitle(' ');
  expect([draft.save(), looks()]).toEqual([false, []]);
  draft.setTitle('工作');
  expect([draft.save(), draft.save()]).toEqual([true, true]);
  expect(looks()).toEqual([['工作', '#F0F0F0', '#000000']]);

  // Another device may write a colour in small letters.
  addTag(TAG_COLORS[1]!.color.toLowerCase());
  expect(new TagDraft(null).color.current()).toBe(TAG_COLORS[2]!.color);
  for (const { color } of TAG_COLORS) addTag(color);
  expect(new TagDraft(null).color.current()).toBe('#FAEBD7');
});

test.each([
  ['#0000FF', '#ffffff'],
  ['#FF0000', '#000000'],
  // Half transparent: what shines through is taken for light.
  ['#0000FF7F', '#000000'],
  ...TAG_COLORS.map(({ color }) => [color, '#000000']),
])('after a dark colour, the name on %s is written in %s', (color, ink) => {
  const draft = new TagDraft(addTag('#000080', '#ffffff'));
  draft.color.moveTo(color);
  expect(draft.titleColor).toBe(ink);
});

test.each([
  ['nothing', () => {}, false, ['家里', '#000080', '#ffffff']],
  ['the name', (draft: TagDraft) => draft.setTitle('爸妈'), true, ['爸妈', '#000080', '#ffffff']],
  ['the colour', (draft: TagDraft) => draft.color.moveTo('#FFC0CB'), true, ['家里', '#FFC0CB', '#000000']],
])('who changes %s leaves the rest as another device has written it', (_, change, isWritten, look) => {
  const tag = addTag('#FFDAB9');
  const draft = new TagDraft(tag);
  write(() => updateTagDoc(tag, { title: '家里', color: '#000080', titleColor: '#ffffff' }));
  const { updatedAt } = tag;
  change(draft);
  expect(draft.save()).toBe(true);
  expect([looks(), tag.updatedAt > updatedAt]).toEqual([[look], isWritten]);
});

test('a tag that another device has deleted meanwhile becomes a new one', () => {
  const tag = addTag('#FFDAB9');
  const draft = new TagDraft(tag);
  write(() => deleteModel(tag));
  draft.setTitle('爸妈');
  expect([draft.save(), draft.save()]).toEqual([true, true]);
  expect(looks()).toEqual([['爸妈', '#FFDAB9', '#000000']]);
});
