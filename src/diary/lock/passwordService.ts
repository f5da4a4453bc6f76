// The diary's own password. The account's settings keep its digest, so that the same password locks on every device.
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { queryPreferenceDoc, updateDiaryPasswordSettings } from '#core/records/preferenceDocs.ts';
import { currentOwner, SharedCommon } from '#core/shared/SharedCommon.ts';

interface FormatCheck {
  valid: boolean;
  /** Why it is not. */
  message?: string;
}

const SHORTEST = 4;

function validatePasswordFormat(password: string): FormatCheck {
  if (password === '') return { valid: false, message: '密码不能为空' };
  if (password.length < SHORTEST) return { valid: false, message: '密码长度至少为4位' };
  if (!/^[A-Za-z0-9]+$/.test(password)) return { valid: false, message: '密码只能包含字母和数字' };
  return { valid: true };
}

/** SHA-256, in hexadecimal digits. */
async function hashPassword(password: string, userId: string): Promise<string> {
  const digest = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(password + userId));
  return Array.from(new Uint8Array(digest), (byte) => byte.toString(16).padStart(2, '0')).join('');
}

/** False when the password was not kept; the diary then has the one that it had. */
async function setPassword(password: string): Promise<boolean> {
  const { user } = SharedCommon;
  if (!user || !validatePasswordFormat(password).valid) return false;
  try {
    const diaryPassword = await hashPassword(password, user._id);
    if (user !== SharedCommon.user) return false;
    return currentOwner().realm.write(() => updateDiaryPasswordSettings({ diaryPassword })) !== null;
  } catch (error) {
    AppLogger.error('日记密码保存失败', error);
    return false;
  }
}

/** Of the signed-in user, exactly as it was typed. */
async function verifyPassword(password: string): Promise<boolean> {
  const { user } = SharedCommon;
  if (!user) throw new Error('用户未登录，无法操作密码');
  const stored = queryPreferenceDoc()?.diaryPassword;
  return !!stored && stored === (await hashPassword(password, user._id));
}

export const passwordService = { validatePasswordFormat, hashPassword, setPassword, verifyPassword };
