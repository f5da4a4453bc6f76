// The diary's own password. The account's settings keep its digest, so that the same password locks on every device.
import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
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

/** `crypto.subtle` would answer later, and is missing on plain HTTP. */
const hashPassword = (password: string, userId: string): string =>
  bytesToHex(sha256(utf8ToBytes(password + userId)));

/** False when the password was not kept; the diary then has the one that it had. */
function setPassword(password: string): boolean {
  const { user } = SharedCommon;
  if (!user || !validatePasswordFormat(password).valid) return false;
  try {
    const diaryPassword = hashPassword(password, user._id);
    return currentOwner().realm.write(() => updateDiaryPasswordSettings({ diaryPassword })) !== null;
  } catch (error) {
    console.error('The diary password could not be stored.', error);
    return false;
  }
}

/** Of the signed-in user, exactly as it was typed. */
function verifyPassword(password: string): boolean {
  const { user } = SharedCommon;
  if (!user) throw new Error('用户未登录，无法操作密码');
  const stored = queryPreferenceDoc()?.diaryPassword;
  return !!stored && stored === hashPassword(password, user._id);
}

export const passwordService = { validatePasswordFormat, hashPassword, setPassword, verifyPassword };
