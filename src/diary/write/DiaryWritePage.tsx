// A day of the diary: to read, to write, and with pictures. While the diary is locked, a cover stands in its place.
import { useState } from 'react';
import { dateFromDateOnly } from '#core/dates/day.ts';
import { DiaryGate } from '#diary/lock/DiaryGate.tsx';
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import { BaseStore } from '#services/BaseStore.ts';
import { useGoBack } from '#services/NavBar.tsx';
import type { DetailPanelRoutes } from '#services/openDetail.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { DiaryDraft } from './DiaryDraft.ts';
import { DiaryEditor } from './DiaryEditor.tsx';

export const DiaryWritePage = screenObserver<BaseStore, ScreenProps<DetailPanelRoutes, 'DiaryWritePage'>>(
  BaseStore,
  function DiaryWritePage({ pageStore, navigation, route }) {
    // It outlives the editor: what could not be saved before the diary locked is there again afterwards.
    const [draft] = useState(() => new DiaryDraft(pageStore, route.params));
    return (
      <DiaryGate onBack={useGoBack() ?? undefined}>
        <DiaryEditor
          draft={draft}
          // The window may become too narrow for the pane: the page then opens anew, on the same day.
          onShowDay={(day) =>
            navigation.setParams({ date: dateFromDateOnly(day).getTime(), diaryId: undefined })
          }
        />
      </DiaryGate>
    );
  },
  { showSafeBottom: false },
);
