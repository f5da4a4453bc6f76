// A day of the diary: to read, to write, and with pictures. While the diary is locked, a cover stands in its place.
import { useEffect, useEffectEvent, useState } from 'react';
import { dateFromDateOnly } from '#core/dates/day.ts';
import { diaryLockStore } from '#diary/lock/DiaryLockStore.ts';
import { showPasswordVerifyDialog } from '#diary/lock/showPasswordVerifyDialog.tsx';
import { SkiaLockOverlay } from '#diary/lock/SkiaLockOverlay.tsx';
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import { BaseStore } from '#shell/services/BaseStore.ts';
import { useGoBack } from '#shell/services/NavBar.tsx';
import type { DetailPanelRoutes } from '#shell/services/openDetail.ts';
import { screenObserver } from '#shell/services/screenObserver.tsx';
import { DiaryDraft } from './DiaryDraft.ts';
import { DiaryEditor } from './DiaryEditor.tsx';

export const DiaryWritePage = screenObserver<BaseStore, ScreenProps<DetailPanelRoutes, 'DiaryWritePage'>>(
  BaseStore,
  function DiaryWritePage({ pageStore, navigation, route }) {
    // It outlives the editor: what could not be saved before the diary locked is there again afterwards.
    const [draft] = useState(() => new DiaryDraft(pageStore, route.params));
    const goBack = useGoBack() ?? undefined;
    const unlock = () => showPasswordVerifyDialog({ onSuccess: openDiary, onCancel: goBack });
    const askAtOnce = useEffectEvent(() => {
      if (diaryLockStore.isLocked) unlock();
    });
    useEffect(() => askAtOnce(), []);

    if (diaryLockStore.isLocked) return <SkiaLockOverlay onBack={goBack} onUnlock={unlock} />;
    return (
      <DiaryEditor
        draft={draft}
        // The window may become too narrow for the pane: the page then opens anew, on the same day.
        onShowDay={(day) =>
          navigation.setParams({ date: dateFromDateOnly(day).getTime(), diaryId: undefined })
        }
      />
    );
  },
  { showSafeBottom: false },
);

const openDiary = () => void diaryLockStore.unlock();
