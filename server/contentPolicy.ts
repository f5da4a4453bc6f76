// What the app's page may load: its own scripts only, and nothing from elsewhere, whatever address somebody shares. Whose server it leads
// to would see who opens it.
import { OBJECT_STORAGE_ADDRESS } from '#core/settings.ts';

const STORAGE = new URL(OBJECT_STORAGE_ADDRESS).origin;

/** `server`: the origin that the page calls, where that isn't its own. */
export const contentPolicy = (server = ''): string =>
  [
    "default-src 'self'",
    `img-src 'self' ${STORAGE} data: blob: ${server}`,
    "media-src 'self' data: blob:",
    "style-src 'self' 'unsafe-inline'",
    `connect-src 'self' ${STORAGE} data: blob: ${server}`,
    `frame-src 'self' ${server}`,
    "worker-src 'self' blob:",
    "object-src 'none'",
    "base-uri 'none'",
  ]
    .map((rule) => rule.trim())
    .join('; ');
