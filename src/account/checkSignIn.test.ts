/*
 * Calls the handlers that checkSignIn makes, with the navigation and the dialog store replaced by
 * mocks that only record. Before each test a new realm is opened and its user's id becomes the
 * present account, so a test makes a visitor by changing isFormal or the id.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { navigation, type StoreContext } from '#core/ports.ts';
import { Shared } from '#core/shared/Shared.ts';
import { openTestRealm, type TestRealm } from '#core/testing/openTestRealm.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import type { ConfirmDialog } from './ConfirmDialogs.ts';
import { checkSignIn } from './checkSignIn.ts';
import { userStore } from './userStore.ts';

let account: TestRealm;
const navigate = vi.fn();
const action = vi.fn();
const show = vi.fn<(dialog: ConfirmDialog) => void>();

beforeEach(async () => {
  vi.resetAllMocks();
  device.fill(createMemoryDevice());
  account = await openTestRealm();
  userStore.setBoth(account.user._id, 'token');
  navigation.fill({ navigate });
  Shared.baseStore = { dialogStore: { show } } as unknown as StoreContext;
});

test('the account decides when the action is asked for, and a visitor is led to the sign-in page', () => {
  const { realm, user } = account;
  // Both handlers exist before isFormal is set, so they pass only if they look at the account when
  // called.
  const withDialog = checkSignIn(action);
  const without = checkSignIn(action, { showDialog: false });
  realm.write(() => (user.isFormal = false));
  withDialog();
  expect(navigate).not.toHaveBeenCalled();
  // Plays the user's consent. Had no dialog been shown, nothing would be called here and one of
  // the two navigations expected below would be missing.
  show.mock.lastCall?.[0].onPressSure();
  without();
  expect(navigate.mock.calls).toEqual([['LoginPage'], ['LoginPage']]);
  expect(action).not.toHaveBeenCalled();

  realm.write(() => (user.isFormal = true));
  withDialog();
  expect(action).toHaveBeenCalledOnce();
});

test('the record of the account before says nothing of the present one', () => {
  // This id differs from that of the record in the realm, which is what counts as a visitor even
  // if that record is formal.
  userStore.setBoth('65a000000000000000000002', 'token');
  checkSignIn(action)();
  expect(action).not.toHaveBeenCalled();
});
