// Secrets: made of chance, kept as a digest, and compared.
import { createHash, timingSafeEqual } from 'node:crypto';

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
