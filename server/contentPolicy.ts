// What the app's page may load: its own scripts only, whatever text or picture somebody shares.

/** `server`: the origin that the page calls, where that isn't its own. */
export const contentPolicy = (server = ''): string =>
  [
    "default-src 'self'",
    `img-src 'self' https: data: blob: ${server}`,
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
