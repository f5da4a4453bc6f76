// From a page of the diary to an older one, once there is something to look back on.
import { hasDiaryContent } from '#core/records/hasDiaryContent.ts';
import { diariesOf } from '#diary/diaryEntries.ts';
import { useWrittenDays } from '#diary/useWrittenDays.ts';
import { useDatabase } from '#platform/objectdb/useDatabase.ts';
import { rootNavigation } from '#services/RootRoutes.ts';
import { useUser } from '#services/useStores.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { showToastInfo } from '#ui/overlays/showToast.ts';
import { resolveTodayMemoryEntry } from './resolveTodayMemoryEntry.ts';

const STYLE = {
  flex: 'none',
  alignSelf: 'center',
  height: 40,
  padding: '0 var(--s-16)',
  color: 'var(--main-text)',
  font: '500 var(--t-13) var(--font)',
};

export function MemoryLink() {
  const user = useUser();
  const database = useDatabase();
  const open = async () => {
    // Read when pressed, not on render, so the choice is made from the pages that are there at
    // that moment.
    const diaries = diariesOf(database, user).items.filter(hasDiaryContent);
    const entry = await resolveTodayMemoryEntry({ userId: user._id, diaries });
    // The chosen page goes along as `startDiaryId`, with which the memory screen begins; without
    // an entry a toast says so.
    if (entry) rootNavigation.navigate('DiaryMemoryPage', { startDiaryId: entry.diary._id });
    else showToastInfo({ text1: '暂时没有可回顾的日记' });
  };
  // With fewer than two written days the link is hidden. The hook still runs on each render, as it
  // is called before the return.
  if (useWrittenDays().size < 2) return null;
  return (
    <PressableOpacity style={STYLE} onPress={() => void open()}>
      ✦ 查看往日回忆
    </PressableOpacity>
  );
}
