// What the app's page may load: its own scripts only, and no picture from elsewhere, whatever somebody shares. Whose server it came
// from would see who opens it.
import { OBJECT_STORAGE_ADDRESS } from '#core/settings.ts';

/** `server`: the origin that the page calls, where that isn't its own. */
export const contentPolicy = (server = ''): string =>
  [
    "default-src 'self'",
    `img-src 'self' ${new URL(OBJECT_STORAGE_ADDRESS).origin} data: blob: ${server}`,
    "media-src 'self' data: blob:",
    "style-src 'self' 'unsafe-inline'",
    `connect-src 'self' https: data: blob: ${server}`,
    `frame-src 'self' ${server}`,
    "worker-src 'self' blob:",
    "object-src 'none'",
    "base-uri 'none'",
  ]
    .map((rule) => rule.trim())
    .join('; ');
