// Makes a new browser an older one, as far as scripts can tell.
import { type Browser, platformParts, type PlatformPart } from './platformParts.ts';

type Place = Pick<PlatformPart, 'owner' | 'name' | 'isStatic'>;

/** What `browser` lacked in that version. */
export const partsAfter = (browser: Browser, version: number): Place[] =>
  platformParts
    .filter(({ since }) => since[browser] > version)
    .map(({ owner, name, isStatic }) => ({ owner, name, isStatic }));

/** Runs in a page, before its scripts, so it can use nothing of this file. */
export function takeAway(places: readonly Place[]): void {
  const all = globalThis as unknown as Record<string, { prototype?: object } | undefined>;
  // Owners last: what they have is found through them.
  for (const { owner, name, isStatic } of [...places].sort((a, b) => Number(!a.owner) - Number(!b.owner))) {
    const holder = owner === null ? all : all[owner];
    if (holder && isStatic !== false) Reflect.deleteProperty(holder, name);
    if (holder?.prototype && !isStatic) Reflect.deleteProperty(holder.prototype, name);
  }
}
