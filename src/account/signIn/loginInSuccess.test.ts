/*
 * Runs `confirmLeavingVisitor` against a test database, once for each kind of thing that a visitor
 * may have written, and counts how often `goOn` was called. The dialog is caught by a mock `show`
 * in `Shared.baseStore`, so the test can press its button itself. The steps build on one another,
 * since the counts add up.
 */
import { expect, test, vi } from 'vitest';
import type { ConfirmDialog } from '#account/ConfirmDialogs.ts';
import { userStore } from '#account/userStore.ts';
import { Shared } from '#core/shared/Shared.ts';
import type { StoreContext } from '#core/ports.ts';
import { createEasyTaskListDoc } from '#core/records/taskListDocs.ts';
import { openTestRealm } from '#core/testing/openTestRealm.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { addTask } from '#tasks/testing/taskFixtures.ts';
import { confirmLeavingVisitor } from './loginInSuccess.ts';

const OTHER = '65a000000000000000000002';

const list = { _id: '65a000000000000000000003', title: '装修' };

test.each([
  ['a task', () => void addTask('2025-03-07', { title: '买牛奶' })],
  ['a list', () => Shared.realm!.write(() => void createEasyTaskListDoc(list))],
])('a visitor who has written %s is asked before another account opens', async (_, write) => {
  device.fill(createMemoryDevice());
  const { realm, user } = await openTestRealm();
  userStore.setBoth(user._id, 'token');
  const show = vi.fn<(dialog: ConfirmDialog) => void>();
  Shared.baseStore = { dialogStore: { show } } as unknown as StoreContext;
  const goOn = vi.fn();
  const signInTo = (userId: string) =>
    confirmLeavingVisitor({ success: true, data: { userId, token: 'new' }, sysTime: 0 }, goOn);

  // As a visitor: another account goes on while nothing is written (1), and so does the visitor's
  // own id afterwards (2). Another account then has to ask, and goes on only through the dialog's
  // button (3).
  realm.write(() => (user.isFormal = false));
  signInTo(OTHER);
  write();
  signInTo(user._id);
  expect(goOn).toHaveBeenCalledTimes(2);
  signInTo(OTHER);
  expect(goOn).toHaveBeenCalledTimes(2);
  show.mock.lastCall![0].onPressSure();
  expect(goOn).toHaveBeenCalledTimes(3);

  // What was written is still there, but a formal account is not lost by leaving it, so no second
  // dialog appears.
  realm.write(() => (user.isFormal = true));
  signInTo(OTHER);
  expect(goOn).toHaveBeenCalledTimes(4);
  expect(show).toHaveBeenCalledOnce();
});
