import { expect, test } from 'vitest';
import { TextDraft } from './TextDraft.ts';

/** A record that keeps its text as most do: without the blanks around it. */
function begin(stored: string, saveAfter?: number) {
  const record = {
    stored,
    saveAfter,
    save(text: string) {
      record.stored = text.trim();
      return true;
    },
  };
  return { record, draft: new TextDraft(() => record) };
}

test('blanks at the end stay in the field, and take nothing from what others add', () => {
  const { record, draft } = begin('牛奶', 800);
  draft.change('牛奶\n');
  draft.leave();
  expect(draft.text).toBe('牛奶\n');
  draft.change('牛奶\n\n');
  draft.save();
  record.stored = '面包\n牛奶';
  draft.change('牛奶\n\n啤酒');
  draft.leave();
  expect([record.stored, draft.text]).toEqual(['面包\n牛奶\n\n啤酒', '面包\n牛奶\n\n啤酒']);
});

test('words that the record got in another way are not added once more', () => {
  const { record, draft } = begin('周四晴', 800);
  draft.change('周四晴，周五');
  // Deleted elsewhere, it was made anew of what had been typed.
  record.stored = '周四晴，周五';
  draft.change('周四晴，周五有风');
  draft.leave();
  expect(record.stored).toBe('周四晴，周五有风');
});

test('of a title the later one stays', () => {
  const { record, draft } = begin('买牛奶');
  draft.change('买牛奶和面包');
  record.stored = '买啤酒';
  expect(draft.text).toBe('买牛奶和面包');
  draft.leave();
  expect(record.stored).toBe('买牛奶和面包');
});
