/*
 * Checks the limit on the way to a new theme: startNewTheme counts the signed-in user's themes at
 * the call, then either opens the editor or shows an error toast. Navigation is replaced by a spy,
 * so the test sees whether it was asked for.
 */
import { expect, test, vi } from 'vitest';
import { userStore } from '#account/userStore.ts';
import { openTestRealm } from '#core/testing/openTestRealm.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { rootNavigation } from '#services/RootRoutes.ts';
import { toastStore } from '#ui/overlays/showToast.ts';
import { startNewTheme } from './ownThemes.ts';
import { createThemeDoc, deleteThemeDoc } from './themeDocs.ts';

const add = (fields?: { createdBy: null }) => createThemeDoc({ _id: newObjectId(), colors: {}, ...fields });

test('a user may have 99 themes; those of others and deleted ones don’t count', async () => {
  device.fill(createMemoryDevice());
  const { realm, user } = await openTestRealm();
  userStore.setBoth(user._id, 'token');
  const navigate = vi.spyOn(rootNavigation, 'navigate').mockImplementation(() => {});
  // first is one of the user's own 99, as the theme without a creator is not in the returned list.
  const [first] = realm.write(() => {
    add({ createdBy: null });
    return Array.from({ length: 99 }, () => add());
  });
  startNewTheme();
  expect(toastStore.toasts).toMatchObject([{ kind: 'error', title: '已达到最大主题数:99' }]);
  expect(navigate).not.toHaveBeenCalled();

  // Leaves 98, which is below 99, so the same call now goes through.
  realm.write(() => deleteThemeDoc(first!));
  startNewTheme();
  expect(navigate).toHaveBeenCalledOnce();
});
