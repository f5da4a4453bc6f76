// A memory to offer: which page the way to the memory screen leads to, and why.
import type { Diary } from '#core/schema/Diary.ts';
import { buildWeightContext, type MemoryTip, pickWeightedRandom, toMemorySource } from './memoryDraw.ts';
import { getLastShownMap } from './shownMap.ts';

export interface MemoryEntry {
  diary: Diary;
  tip: MemoryTip | null;
}

interface MemoryQuestion {
  userId: string;
  /** With text or pictures, all of them. */
  diaries: readonly Diary[];
  /** With fewer there is nothing to look back on. */
  minCount?: number;
}

/** Draws anew each time. The page counts as shown only when the memory screen shows it. */
export async function resolveTodayMemoryEntry({
  userId,
  diaries,
  minCount = 2,
}: MemoryQuestion): Promise<MemoryEntry | null> {
  if (!userId || diaries.length < minCount) return null;
  const sources = diaries.map(toMemorySource);
  const picked = pickWeightedRandom(sources, buildWeightContext(sources, await getLastShownMap(userId)));
  const diary = diaries.find(({ _id }) => _id === picked?.id);
  return diary ? { diary, tip: picked!.tip } : null;
}
