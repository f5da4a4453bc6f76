// The user's one preference record. The server creates it; until it has arrived, there is nothing to change.
import { toast } from '#core/ports.ts';
import { Preference } from '#core/schema/Preference.ts';
import type { User } from '#core/schema/User.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { activeObjects, type Changes, updateModel } from './recordLayer.ts';

type DiaryPasswordSettings = Pick<
  Changes<Preference>,
  'diaryPassword' | 'diaryBiometricEnabled' | 'diaryLockTimeoutMinutes'
>;

export function queryPreferenceDoc({ user }: { user?: User } = {}): Preference | null {
  const { realm, user: currentUser } = currentOwner();
  const owner = user ?? currentUser;
  if (!owner) return null;
  return activeObjects(realm, Preference).filtered('createdBy == $0', owner).items[0] ?? null;
}

/** null when the user has no preference record: callers treat it as a failure. */
export function updatePreferenceDoc(changes: Changes<Preference>): Preference | null {
  const preference = queryPreferenceDoc();
  return preference && updateModel(preference, changes);
}

export const updateDiaryPasswordSettings = (changes: DiaryPasswordSettings): Preference | null =>
  updatePreferenceDoc(changes);

/**
 * Keeps a setting that the user chose. False, and the user is told, while the account's preference record has not arrived: the
 * caller shows the setting as chosen only when it was kept.
 */
export function savePreference(changes: Changes<Preference>): boolean {
  const saved = currentOwner().realm.write(() => updatePreferenceDoc(changes));
  if (!saved) toast.error({ text1: '网络异常，请稍后重试' });
  return saved !== null;
}
