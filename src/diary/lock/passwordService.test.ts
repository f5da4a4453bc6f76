/*
 * Pins down which passwords are accepted, how their digest is computed and whom a stored one
 * admits. The format and digest cases need no account, while the last test sets and verifies
 * passwords against a test realm, then moves a digest to a second one.
 */
import { expect, test } from 'vitest';
import { openTestRealm } from '#core/testing/openTestRealm.ts';
import { passwordService } from './passwordService.ts';

const { validatePasswordFormat, hashPassword, setPassword, verifyPassword } = passwordService;

// '1 3' breaks two rules and must report the length, which fixes the order of the checks.
test.each([
  ['', '密码不能为空'],
  ['1 3', '密码长度至少为4位'],
  ['12 4', '密码只能包含字母和数字'],
  ['密码密码', '密码只能包含字母和数字'],
  ['12a4', undefined],
])('the password "%s": %s', (password, message) => {
  expect(validatePasswordFormat(password)).toEqual({
    valid: message === undefined,
    ...(message && { message }),
  });
});

test('every device and version computes the same digest', async () => {
  expect(await hashPassword('1234', '65f0c0ffee65f0c0ffee0000')).toBe(
    'de52658eda5fe132751ff09f3e1966ef9e5373029533d274f49fcf64e86974f7',
  );
});

test('the latest password counts, for its account only', async () => {
  const { preference } = await openTestRealm();
  expect(await verifyPassword('')).toBe(false);
  expect(await setPassword('old1')).toBe(true);
  expect(await setPassword('new1')).toBe(true);
  // Refused for its length, so 'new1' must still be the valid one below.
  expect(await setPassword('no')).toBe(false);
  expect(await Promise.all(['old1', 'new1', 'new1 '].map(verifyPassword))).toEqual([false, true, false]);

  // The digest includes the user's id, so copied to another account it no longer fits the same
  // password.
  const { diaryPassword } = preference;
  const other = await openTestRealm();
  other.realm.write(() => (other.preference.diaryPassword = diaryPassword));
  expect(await verifyPassword('new1')).toBe(false);
});
