// Everything that a build or an installation may want to change: addresses, the application's id, store links.

/** The local server gives the app and answers it, so by default all addresses lie under the one that the app was opened from. */
const ORIGIN = globalThis.location?.origin ?? 'http://localhost';

/** The server's API. Ends in "/". */
export const HOST_RELEASE = `${ORIGIN}/api/`;

/** The maker's site; invitation links lie under it. Ends in "/". */
export const SITE_ADDRESS = `${ORIGIN}/`;
export const H5_USER_AGREEMENT = `${SITE_ADDRESS}help/user-agreement`;
export const H5_PRIVACY = `${SITE_ADDRESS}help/privacy`;
export const H5_WEB_APP = SITE_ADDRESS;

/** Where uploaded files are kept: the bucket, and the address that its objects' keys are added to. */
export const BUCKET = 'kestova';
export const OBJECT_STORAGE_ADDRESS = `${ORIGIN}/storage/${BUCKET}/`;

export const PACKAGE_NAME = 'app.kestova';
export const PLAY_STORE_LINK = `market://details?id=${PACKAGE_NAME}`;
