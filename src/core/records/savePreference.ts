// Keeps a setting that the user chose. The caller shows it as chosen only when that worked.
import { toast } from '#core/ports.ts';
import type { Preference } from '#core/schema/Preference.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { updatePreferenceDoc } from './preferenceDocs.ts';
import type { Changes } from './recordLayer.ts';

/** False, and the user is told, while the account's preference record has not arrived. */
export function savePreference(changes: Changes<Preference>): boolean {
  const saved = currentOwner().realm.write(() => updatePreferenceDoc(changes));
  if (!saved) toast.error({ text1: '网络异常，请稍后重试' });
  return saved !== null;
}
