// A piece of night sky over the diary's list: one of its older pages, and why it is worth another look.
import { useEffect, useEffectEvent, useState } from 'react';
import { dateFromDateOnly } from '#core/dates/day.ts';
import type { Diary } from '#core/schema/Diary.ts';
import { dayOf } from '#diary/diaryEntries.ts';
import { rootNavigation } from '#services/RootRoutes.ts';
import { useUser } from '#services/useStores.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './DiaryMemoryEntryCard.module.css';
import { describeMemoryDay } from './DiaryMemoryCard.tsx';
import { type MemoryEntry, resolveTodayMemoryEntry } from './resolveTodayMemoryEntry.ts';

/** `diaries`: those that the list shows. */
export function DiaryMemoryEntryCard({ diaries }: { diaries: readonly Diary[] }) {
  const { _id: userId } = useUser();
  const [entry, setEntry] = useState<MemoryEntry | null>(null);
  // Looked up again by id, so the card shows the page as the list has it now; one that has left
  // the list is not found.
  const diary = diaries.find(({ _id }) => _id === entry?.diary._id);
  const isLost = entry !== null && !diary;

  // Reads the newest `userId` and `diaries` without being a dependency of the effects. What it
  // returns becomes their cleanup: an answer that arrives after it is dropped.
  const draw = useEffectEvent(() => {
    let isSuperseded = false;
    void resolveTodayMemoryEntry({ userId, diaries }).then((found) => {
      if (!isSuperseded) setEntry(found);
    });
    return () => {
      isSuperseded = true;
    };
  });
  useEffect(() => draw(), []);
  // Before the first answer `entry` is null and nothing counts as lost. Only when the chosen page
  // leaves the list does this draw a replacement.
  useEffect(() => (isLost ? draw() : undefined), [isLost]);

  // Stands below the hooks, which must run on every render, hidden or not.
  if (!diary || diaries.length < 2) return null;
  return (
    <PressableOpacity
      className={css.card}
      activeOpacity={0.85}
      onPress={() => rootNavigation.navigate('DiaryMemoryPage', { startDiaryId: diary._id })}
    >
      <b>✦ {entry!.tip?.label ?? '时光回忆'}</b>
      <small>{describeMemoryDay(dateFromDateOnly(dayOf(diary)))} · 点开看看那天写了什么</small>
      <IconFont name="icon_right" size={20} color="rgb(255 255 255 / 0.6)" />
    </PressableOpacity>
  );
}
