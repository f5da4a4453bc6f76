// What an installation may want the developers' pages to be different about.
import { fromBuild, OBJECT_STORAGE_ADDRESS } from '#core/settings.ts';

/** The server gives its test accounts an address there. */
export const TEST_ACCOUNT_EMAIL_DOMAIN = 'test.kestova.invalid';

/** A name made of letters and a number follows, then ".png": the local server draws a picture for each. */
export const TEST_DIARY_IMAGE_BASE = `${OBJECT_STORAGE_ADDRESS}sample/`;

/** Of the store's screenshots. */
export const STORE_SEED_IMAGES: readonly string[] = [0, 1, 2, 3, 4, 5, 6].map(
  (number) => `${TEST_DIARY_IMAGE_BASE}shelf${number}.png`,
);

/** The verification-code test can send to all of them at once: `DEVELOPER_PHONE_NUMBERS` of the build, with commas between them. */
export const TEST_PHONE_NUMBERS: readonly string[] = fromBuild('DEVELOPER_PHONE_NUMBERS')
  .split(',')
  .map((number) => number.trim())
  .filter(Boolean);
