/*
 * Checks which address a user's picture gets: a built-in avatar by its key, the first one as the
 * fallback, or an uploaded picture scaled to the height.
 */
import { expect, test } from 'vitest';
import { BUILT_IN_AVATARS, getUserHeaderImage } from './avatars.ts';

const UPLOADED = 'https://elsewhere.invalid/avatar/a.jpg';

test.each([
  [true, 'avatar_3', BUILT_IN_AVATARS.avatar_3],
  [true, 'avatar_9', BUILT_IN_AVATARS.avatar_1],
  [true, 'toString', BUILT_IN_AVATARS.avatar_1],
  [true, null, BUILT_IN_AVATARS.avatar_1],
  [false, UPLOADED, BUILT_IN_AVATARS.avatar_1],
  [true, UPLOADED, `${UPLOADED}?x-oss-process=image/resize,h_40,m_lfit`],
])('a user (formal: %s) with the picture %s', (isFormal, profilePicUrl, address) => {
  // A key missing from the table would give undefined on both sides, and the comparison below
  // would still pass.
  expect(address).toBeTruthy();
  // The height of 39.2 must arrive as the whole number in h_40.
  expect(getUserHeaderImage({ isFormal, profilePicUrl }, 39.2)).toBe(address);
});
