/*
 * Checks that unfinished text is kept per account and per place. Several UnsentText objects share
 * one memory device, so a new object finds just what an earlier one has stored.
 */
import { expect, test } from 'vitest';
import { removeAccountEntries } from '#core/shared/StorageUtil.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { UnsentText } from './UnsentText.ts';

const ANN = 'a'.repeat(24);
const BOB = 'b'.repeat(24);

/** As after a start of the app. */
async function openFor(userId: string): Promise<UnsentText> {
  const unsent = new UnsentText('unsentTask');
  await unsent.open(userId);
  return unsent;
}

test('a text that belongs to no record yet is there after a restart, for its own account and in its own place', async () => {
  device.fill(createMemoryDevice());
  const before = await openFor(ANN);
  before.change('买牛奶');
  await before.open(BOB);
  expect([before.text, (await openFor(BOB)).text]).toEqual(['', '']);
  const other = new UnsentText('unsentFeedback');
  await other.open(ANN);
  expect(other.text).toBe('');
  await before.open(ANN);
  expect(before.text).toBe('买牛奶');

  const quick = new UnsentText('unsentTask');
  // Not awaited: `open` has set the user id and emptied the text before its first await, so the
  // change below is stored for ANN. The kept '买牛奶' that is read afterwards must not replace it.
  const opened = quick.open(ANN);
  quick.change('买面包');
  await opened;
  expect(quick.text).toBe('买面包');
  expect((await openFor(ANN)).text).toBe('买面包');

  quick.change('');
  expect((await openFor(ANN)).text).toBe('');
  // Stored again first, so that the removal has something to remove.
  quick.change('买盐');
  await removeAccountEntries(ANN);
  expect((await openFor(ANN)).text).toBe('');
});
