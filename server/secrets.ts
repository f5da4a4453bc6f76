// Secrets: made of chance, kept as a digest, and compared.
import { createHash, createHmac, timingSafeEqual } from 'node:crypto';
import type { DatabaseSync } from 'node:sqlite';

/** Chance, as the server is given it: so many bytes. */
export type Random = (bytes: number) => Uint8Array;

/** Nobody can guess it, and it fits into an address. */
export const randomText = (random: Random, bytes: number): string =>
  Buffer.from(random(bytes)).toString('base64url');

/** What the server keeps of a secret: enough to know it again, and nothing that opens a door. */
export const digest = (secret: string): Buffer => createHash('sha256').update(secret).digest();

/** Takes a time that tells nothing of how much was right. */
export const isSameSecret = (one: string, other: string): boolean =>
  timingSafeEqual(digest(one), digest(other));

/**
 * Gives what marks a statement as this server's own. The key goes into each backup with the other data, so that a restored server knows
 * its word again. Whoever reads the key can speak for the server.
 */
export function sealWith(database: DatabaseSync): (...statement: readonly unknown[]) => Buffer {
  const { key } = database.prepare('SELECT key FROM sealKey').get() as { key: Uint8Array };
  return (...statement) => createHmac('sha256', key).update(statement.join(' ')).digest();
}
