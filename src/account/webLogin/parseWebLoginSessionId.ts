// Finds the web sign-in in a scanned text.
import { decodeOrKeep } from '#core/texts.ts';
import { LINK_PREFIX } from '#core/settings.ts';

const LINK = new RegExp(String.raw`${LINK_PREFIX}weblogin\?sessionId=([^&\s]+)`, 'i');
const UUID = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i;

/** The session's id, from its link or alone; null for any other text. */
export function parseWebLoginSessionId(text: string): string | null {
  const trimmed = text.trim();
  const id = LINK.exec(trimmed)?.[1];
  if (id !== undefined) return decodeOrKeep(id);
  return UUID.test(trimmed) ? trimmed : null;
}
