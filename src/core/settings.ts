// Everything that a build or an installation may want to change: addresses, the application's id, store links.
import { androidSystem } from '#platform/device/android/systemBridge.ts';

/**
 * The local server gives the app and answers it, so by default all addresses lie under the one that the app was opened from. The
 * Android package names its server itself.
 */
const ORIGIN = androidSystem?.serverAddress() ?? globalThis.location?.origin ?? 'http://localhost';

/** The server's API. Ends in "/". */
export const HOST_RELEASE = `${ORIGIN}/api/`;

/** The maker's site; invitation links lie under it. Ends in "/". */
export const SITE_ADDRESS = `${ORIGIN}/`;
export const H5_USER_AGREEMENT = `${SITE_ADDRESS}help/user-agreement`;
export const H5_PRIVACY = `${SITE_ADDRESS}help/privacy`;
export const H5_WEB_APP = SITE_ADDRESS;
/** Where people get the app from: shared pictures carry it as a QR code. */
export const SHARE_DOWNLOAD_URL = SITE_ADDRESS;

/**
 * The object storage: its bucket, and the host name of the service's endpoint. The local server stands in for the service under
 * a name that leads nowhere; with the name of a real endpoint, files go there.
 */
export const BUCKET = 'kestova';
export const LOCAL_ENDPOINT = 'oss-local.kestova.invalid';
export const OSS_ALIAS: string = LOCAL_ENDPOINT;

/** What records keep of an uploaded file begins with it; the object's key follows. */
export const OBJECT_STORAGE_ADDRESS = `https://${BUCKET}.${OSS_ALIAS}/`;
/** Where the local server keeps such files. */
export const LOCAL_STORAGE_ADDRESS = `${ORIGIN}/storage/${BUCKET}/`;

/** The app's own links begin with it. Those that people have keep working only while it stays. */
export const LINK_PREFIX = 'morvelta://';

export const PACKAGE_NAME = 'app.kestova';
export const PLAY_STORE_LINK = `market://details?id=${PACKAGE_NAME}`;

/** Issued by WeChat for this app; without one the app is not registered there. */
export const WX_APP_ID: string = '';
/** Where WeChat sends the user back to. */
export const WX_UNIVERSAL_LINK = `${SITE_ADDRESS}dp/`;

// What the maker names in the environment of `npm run build`; empty unless set. A build puts the values in for these very words,
// `import.meta.env`; Node knows no such thing.
const env = (import.meta as { env?: Record<string, string | boolean | undefined> }).env ?? {};
export const fromBuild = (name: string): string => String(env[name] ?? '');

export const ABOUT_SOCIAL_PROFILE_URL = fromBuild('ABOUT_SOCIAL_PROFILE_URL');
export const ABOUT_GROUP_JOIN_URL = fromBuild('ABOUT_GROUP_JOIN_URL');
export const ABOUT_FEEDBACK_EMAIL = fromBuild('ABOUT_FEEDBACK_EMAIL');
/** Opens developer mode on the About page: eight letters of T, B, L and R. Anything else keeps it closed. */
export const DEVELOPER_TAP_CODE = fromBuild('DEVELOPER_TAP_CODE') || (env.DEV ? 'TTBBLRLR' : '');
