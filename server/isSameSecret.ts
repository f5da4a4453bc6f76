// Compares secrets in a time that tells nothing of how much was right.
import { timingSafeEqual } from 'node:crypto';
import { digest } from './digest.ts';

export const isSameSecret = (one: string, other: string): boolean =>
  timingSafeEqual(digest(one), digest(other));
