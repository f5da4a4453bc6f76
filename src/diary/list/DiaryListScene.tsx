// The diary as a list, in the home tab and on a page of its own. In a wide window an entry opens beside it.
import { observer } from 'mobx-react-lite';
import { createContext, useContext, useEffect, useEffectEvent, useMemo, useState } from 'react';
import { flushSync } from 'react-dom';
import { deleteDiaryDoc } from '#core/records/journalDocs.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { dateFromDateOnly, formatDateToYMD, startOfDay } from '#core/dates/day.ts';
import { diariesOf } from '#diary/diaryEntries.ts';
import { diaryLockStore } from '#diary/lock/DiaryLockStore.ts';
import { whenUnlocked } from '#diary/lock/whenUnlocked.ts';
import { DiaryMemoryEntryCard } from '#diary/memories/DiaryMemoryEntryCard.tsx';
import { cleanupDeletedDiaryMemoryState } from '#diary/memories/shownMap.ts';
import { useWaitingDiaries } from '#diary/useWaitingDiaries.ts';
import { DiaryWritePage } from '#diary/write/DiaryWritePage.tsx';
import { useDatabase, useResults } from '#platform/objectdb/useDatabase.ts';
import type { ScreenProps, ScreenTable } from '#platform/screen/navigation/ScreenTable.ts';
import { BaseStore } from '#services/BaseStore.ts';
import { HomeNavBar } from '#services/home/HomeNavBar.tsx';
import { NavBar, PaneDismissProvider } from '#services/NavBar.tsx';
import type { DetailPanelRoutes } from '#services/openDetail.ts';
import { rootNavigation } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { useStores, useUser } from '#services/useStores.ts';
import { FadingBottom } from '#tasklist/sections/FadingBottom.tsx';
import { PaneSizeProvider } from '#ui/controls/PaneSizeProvider.tsx';
import { PaneStack } from '#ui/controls/PaneStack.tsx';
import { useWindowClass } from '#ui/controls/useWindowClass.ts';
import { DiaryList } from './DiaryList.tsx';
import { DiaryListCell } from './DiaryListCell.tsx';
import css from './DiaryListScene.module.css';
import { DiaryEmptyView, DiaryLockedView } from './DiaryNotices.tsx';
import { type EntryRow, groupDiariesByMonth, isMonthRow } from './diarySections.ts';

/**
 * The safe area is left to the list, which adds the lower inset to its own padding.
 */
export const DiaryListPage = screenObserver(BaseStore, () => <DiaryListScene />, { showSafeBottom: false });

type OpenDay = DetailPanelRoutes['DiaryWritePage'];

const openPage = (day: OpenDay) => rootNavigation.navigate('DiaryWritePage', day);
/**
 * Worked out at each press, so that a list left open past midnight still opens the right day.
 * There is no `diaryId`, as the day may have no entry yet.
 */
const today = (): OpenDay => ({ date: startOfDay(new Date()).getTime() });

/**
 * Holds which day is open and decides where it opens: beside the list in a wide window, as a page
 * of the root navigation otherwise. While the diary is locked neither the list nor the page beside
 * it is drawn, but `opened` is kept, so in a wide window that page comes back after unlocking.
 */
export const DiaryListScene = observer(function DiaryListScene({ isHome = false }: { isHome?: boolean }) {
  const { isExpanded } = useWindowClass();
  const { isLocked } = diaryLockStore;
  /** The day that the page beside the list shows. */
  const [opened, setOpened] = useState<OpenDay>();
  // The key of the page beside the list. Raising it makes React build a new page for the chosen
  // day. Days that the page reaches by itself change only `opened`, so it stays mounted.
  const [openings, setOpenings] = useState(0);

  const openBeside = (day: OpenDay) => {
    // Pressing the card of the entry already shown must not rebuild its page. With nothing opened
    // the dates differ, and the check ends there.
    if (day.date === opened?.date && day.diaryId === opened.diaryId) return;
    setOpened(day);
    setOpenings(openings + 1);
  };
  const open = isExpanded ? openBeside : openPage;

  // When the window becomes narrow, the day shown beside the list moves to a page of its own. As
  // an effect event it reads the latest `opened`, while the effect below runs only when
  // `isExpanded` changes and not each time a day is opened.
  const moveToPage = useEffectEvent(() => {
    if (opened) openPage(opened);
    setOpened(undefined);
  });
  useEffect(() => {
    if (!isExpanded) moveToPage();
  }, [isExpanded]);

  // While locked the button uses the root navigation even in a wide window: the panes aren't drawn
  // then, so a day opened beside the list would not appear.
  const writeButton = () => (
    <button
      type="button"
      className={`flush ${css.write}`}
      onClick={() => (isLocked ? openPage : open)(today())}
    >
      写日记
    </button>
  );
  const bar = isHome ? (
    <HomeNavBar renderRightView={isLocked ? undefined : writeButton} />
  ) : (
    <NavBar title="我的日记" renderRightView={writeButton} />
  );
  // Comes after all hooks, whose order must not depend on the lock. Nothing is left to do in the
  // callback: this observer draws the list once `isLocked` changes.
  if (isLocked) {
    return (
      <>
        {bar}
        <DiaryLockedView onUnlock={() => whenUnlocked(() => {})} />
      </>
    );
  }
  return (
    <div className={css.panes}>
      <PaneSizeProvider className={css.list} data-narrow={opened !== undefined}>
        {bar}
        <Entries isHome={isHome} opened={opened} onOpen={open} onClose={() => setOpened(undefined)} />
      </PaneSizeProvider>
      {opened && (
        <div className={css.entry}>
          <PaneDismissProvider onDismiss={() => setOpened(undefined)}>
            <ShowDayContext value={setOpened}>
              <PageBeside key={openings} start={opened} />
            </ShowDayContext>
          </PaneDismissProvider>
        </div>
      )}
    </div>
  );
});

type PaneRoutes = Pick<DetailPanelRoutes, 'DiaryWritePage'>;

/**
 * Carries the reported day past `PaneStack`, whose screens come from a fixed table and get no
 * props from here. Outside a provider a report does nothing.
 */
const ShowDayContext = createContext<(day: OpenDay) => void>(() => {});

/** Its own calendar leads it on to other days. It tells the list, which must not open it anew for that. */
function PageBeside({ start }: { start: OpenDay }) {
  // Only the first `start` counts. Every report changes `opened` and so this prop; passing it on
  // would hand the page its own moves back as a new route.
  const [params] = useState(start);
  return (
    <PaneStack<PaneRoutes>
      screens={paneScreens}
      route={{ name: 'DiaryWritePage', params }}
      style={{ flex: 1 }}
    />
  );
}

/**
 * Reports its day after mounting and whenever its params change, so that the list marks the card
 * of the day now shown.
 */
function ReportingPage(props: ScreenProps<PaneRoutes, 'DiaryWritePage'>) {
  const showDay = useContext(ShowDayContext);
  const { params } = props.route;
  useEffect(() => showDay(params), [showDay, params]);
  return <DiaryWritePage {...props} />;
}

/**
 * Outside the components, so that the table is the same object on every render.
 */
const paneScreens: ScreenTable<PaneRoutes> = { DiaryWritePage: ReportingPage };

interface EntriesProps {
  isHome: boolean;
  opened: OpenDay | undefined;
  onOpen: (day: OpenDay) => void;
  onClose: () => void;
}

/**
 * Turns the user's diaries into rows for the list and handles opening and deleting them. `waiting`
 * is passed to the grouping too, so the rows are also rebuilt when it changes.
 */
function Entries({ isHome, opened, onOpen, onClose }: EntriesProps) {
  const database = useDatabase();
  const { dialogStore } = useStores();
  const user = useUser();
  const diaries = useResults(diariesOf(database, user));
  const waiting = useWaitingDiaries();
  const rows = useMemo(() => groupDiariesByMonth(diaries, waiting), [diaries, waiting]);
  // The empty array makes `flatMap` drop the month rows, leaving the entries in list order, latest
  // first.
  const written = useMemo(() => rows.flatMap((row) => (isMonthRow(row) ? [] : row.diary)), [rows]);
  const tabBarHeight = useSafeAreaStore((store) => store.tabBarHeight);
  const insetBottom = useSafeAreaStore((store) => store.bottom);
  const bottomInset = isHome ? tabBarHeight : insetBottom;

  /** undefined: no page stands beside the list. */
  const isOpened = ({ diary, day }: EntryRow) =>
    opened?.diaryId ? opened.diaryId === diary._id : opened && formatDateToYMD(new Date(opened.date)) === day;
  // `flushSync` makes React remove the page before the next line runs. A plain state update could
  // leave it mounted while the write deletes its entry.
  const remove = (entry: EntryRow) => {
    const { diary } = entry;
    // First, so that the page beside the list doesn't take its text for a new entry.
    if (isOpened(entry)) flushSync(onClose);
    database.write(() => deleteDiaryDoc(diary));
    // Not waited for: the deletion doesn't depend on it.
    void cleanupDeletedDiaryMemoryState(user._id, diary._id);
  };
  // Swiping only asks. The entry is deleted after the user confirms and the diary is unlocked.
  const askToRemove = (entry: EntryRow) =>
    dialogStore.show({
      title: '删除日记',
      detail: '确定要删除这篇日记吗？',
      cancelText: '取消',
      onPressCancel: () => {},
      sureText: '删除',
      // It may have locked while the question was open.
      onPressSure: () => whenUnlocked(() => remove(entry)),
    });

  // Also when entries exist but none counts as written, since those get no row. The header with
  // the memory card is left out as well.
  if (rows.length === 0) return <DiaryEmptyView bottomInset={bottomInset} onPress={() => onOpen(today())} />;
  return (
    <FadingBottom bottomInset={isHome ? tabBarHeight : 0}>
      <DiaryList
        rows={rows}
        header={<DiaryMemoryEntryCard diaries={written} />}
        bottomInset={bottomInset}
        renderEntry={(entry) => (
          <DiaryListCell
            entry={entry}
            selected={isOpened(entry)}
            onPress={() => onOpen({ date: dateFromDateOnly(entry.day).getTime(), diaryId: entry.diary._id })}
            onDelete={() => askToRemove(entry)}
          />
        )}
      />
    </FadingBottom>
  );
}
