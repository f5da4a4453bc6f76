// The journal of a week: what the user thinks of it, its pictures, and its days with their tasks.
import { observer } from 'mobx-react-lite';
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { getCurrentWeekFormat, getWeekTitle } from '#core/dates/dateText.ts';
import { formatDateToYMD, knownDay } from '#core/dates/day.ts';
import { startOfWeekWithLocal } from '#core/dates/week.ts';
import { weekStartStore } from '#core/dates/weekStartStore.ts';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import { Note } from '#core/schema/Note.ts';
import { useObject } from '#platform/objectdb/useDatabase.ts';
import type { ScreenNavigation } from '#platform/screen/navigation/NavigationCommands.ts';
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import type { RootRoutes } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { LoadingView } from '#ui/overlays/Loading.tsx';
import { showToastError } from '#ui/overlays/showToast.ts';
import { NoteCreatePageContent } from './NoteCreatePageContent.tsx';
import { NoteCreateStore } from './NoteCreateStore.ts';
import { queryWeekJournal, useWeekJournal } from './useWeekJournal.ts';

export const NoteCreatePage = screenObserver<NoteCreateStore, ScreenProps<RootRoutes, 'NoteCreatePage'>>(
  NoteCreateStore,
  function NoteCreatePage({ navigation, route, pageStore }) {
    const { weekStartDate, noteId } = route.params;
    const day = readTime(weekStartDate);
    if (!day) return <NoSuchWeek navigation={navigation} />;
    return (
      <WeekJournal
        // A link can lead from one week to another while the page is open.
        key={`${weekStartDate} ${noteId}`}
        day={day}
        noteId={noteId}
        pageStore={pageStore}
        navigation={navigation}
      />
    );
  },
  { showSafeBottom: false },
);

/** null for what is no date: a link can say anything. */
function readTime(weekStartDate: number | string): Date | null {
  const time = new Date(Number(weekStartDate));
  return !Number.isNaN(time.getTime()) && knownDay(formatDateToYMD(time)) ? time : null;
}

function NoSuchWeek({ navigation }: { navigation: ScreenNavigation<RootRoutes> }) {
  useEffect(() => {
    showToastError({ text1: '日期无效', text2: '没有这一周的周记' });
    navigation.goBack();
  }, [navigation]);
  return null;
}

interface WeekJournalProps {
  /** Any time of the week. */
  day: Date;
  noteId: string | undefined;
  pageStore: NoteCreateStore;
  navigation: ScreenNavigation<RootRoutes>;
}

/** Finds the journal, or makes it. */
const WeekJournal = observer(function WeekJournal({
  day,
  noteId = '',
  pageStore,
  navigation,
}: WeekJournalProps) {
  // Weeks that begin on another day are other weeks.
  const { weekStartDay } = weekStartStore;
  const firstDay = startOfWeekWithLocal(day);
  const week = formatDateToYMD(firstDay);
  const found = useWeekJournal(week);

  // The one that the user came for, or has changed. Another device may bring a second journal of this week: the page then stays
  // with this one.
  const [ownId, setOwnId] = useState(noteId);
  const own = useObject(Note, ownId);
  const isOwnThere = own !== null && !isDeleted(own.docStatus);
  const [hasWritten, setHasWritten] = useState(false);
  const latestText = useRef('');
  // Deleted elsewhere while the user writes, it stays on show until their text has a new one.
  const note = isOwnThere || hasWritten ? own : found;

  const isLost = hasWritten && !isOwnThere;
  const isMissing = note === null;
  const makeJournal = useEffectEvent(() => {
    const make = (content: string) =>
      pageStore.handleAddNote({ title: getCurrentWeekFormat(day), content, rating: 5, startDate: firstDay });
    if (isLost) setOwnId(make(latestText.current)._id);
    else if (!queryWeekJournal(pageStore, week)) make('');
  });
  useLayoutEffect(() => {
    if (isLost || isMissing) makeJournal();
  }, [isLost, isMissing]);

  if (!note) return <LoadingView />;
  return (
    <NoteCreatePageContent
      key={weekStartDay}
      title={`${getWeekTitle(day).title}(${getCurrentWeekFormat(day)})`}
      firstDay={firstDay}
      note={note}
      onSave={(content) => pageStore.handleUpdateNote({ note, content })}
      onChange={() => setOwnId(note._id)}
      onWrite={(text) => {
        latestText.current = text;
        setOwnId(note._id);
        setHasWritten(true);
      }}
      onDone={navigation.goBack}
    />
  );
});
