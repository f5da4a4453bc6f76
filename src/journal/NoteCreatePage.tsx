// The journal of a week: what the user thinks of it, its pictures, and its days with their tasks.
import { observer } from 'mobx-react-lite';
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { getCurrentWeekFormat, getWeekTitle } from '#core/dates/dateText.ts';
import { formatDateToYMD, knownDay } from '#core/dates/day.ts';
import { startOfWeekWithLocal } from '#core/dates/week.ts';
import { weekStartStore } from '#core/dates/weekStartStore.ts';
import { hasAiReview } from '#core/records/weekJournal.ts';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import { Note } from '#core/schema/Note.ts';
import { useObject } from '#platform/objectdb/useDatabase.ts';
import type { ScreenNavigation } from '#platform/screen/navigation/NavigationCommands.ts';
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import type { RootRoutes } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { LoadingView } from '#ui/overlays/Loading.tsx';
import { showToastError } from '#ui/overlays/showToast.ts';
import { NoteCard, ReviewSummaryRow } from './history/NoteCard.tsx';
import css from './NoteCreatePage.module.css';
import { NoteCreatePageContent } from './NoteCreatePageContent.tsx';
import { NoteCreateStore } from './NoteCreateStore.ts';
import { WeekReviewSection } from './review/WeekReviewSection.tsx';
import { queryWeekJournals, useWeekJournals } from './useWeekJournals.ts';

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
  const journals = useWeekJournals(week);
  const [found = null] = journals;

  // The one that the user came for, or has changed. An older device may bring a second journal of this week: the page then stays
  // with this one.
  const [ownId, setOwnId] = useState(noteId);
  const own = useObject(Note, ownId);
  const isOwnThere = own !== null && !isDeleted(own.docStatus);
  const [isWriting, setIsWriting] = useState(false);
  const latestText = useRef('');
  // Deleted elsewhere while the user writes, it stays on show until their text has a new one.
  const note = isOwnThere || isWriting ? own : found;

  const isLost = isWriting && !isOwnThere;
  const isMissing = note === null;
  const makeJournal = useEffectEvent(() => {
    if (!isLost && queryWeekJournals(pageStore, week).length > 0) return;
    const made = pageStore.handleAddNote({ title: getCurrentWeekFormat(day), startDate: firstDay });
    if (!isLost) return;
    pageStore.handleUpdateNote({ note: made, content: latestText.current });
    setOwnId(made._id);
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
        setIsWriting(true);
      }}
      onLeave={() => setIsWriting(false)}
      onDone={navigation.goBack}
    >
      <OtherJournals
        journals={journals.filter(({ _id }) => _id !== note._id)}
        onOpen={(other) => navigation.setParams({ weekStartDate: day.getTime(), noteId: other._id })}
      />
      {/* The server writes it into the journal that counts. */}
      <WeekReviewSection
        key={week}
        startDateString={week}
        note={hasAiReview(note) ? note : (found ?? note)}
      />
    </NoteCreatePageContent>
  );
});

interface OtherJournalsProps {
  journals: readonly Note[];
  onOpen: (journal: Note) => void;
}

/** A week whose journal was begun on several devices by an earlier version has several. Each leads to the others. */
const OtherJournals = ({ journals, onOpen }: OtherJournalsProps) =>
  journals.map((journal) => (
    <div key={journal._id} className={css.otherJournal}>
      <NoteCard data={journal} title="另一篇周记" onPress={() => onOpen(journal)}>
        {hasAiReview(journal) && <ReviewSummaryRow note={journal} />}
      </NoteCard>
    </div>
  ));
