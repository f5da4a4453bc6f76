// What the user recorded in a week, live.
import { useState } from 'react';
import { Diary } from '#core/schema/Diary.ts';
import { Note } from '#core/schema/Note.ts';
import { RecurringTask } from '#core/schema/RecurringTask.ts';
import { RecurringTaskDateRecord } from '#core/schema/RecurringTaskDateRecord.ts';
import { Task } from '#core/schema/Task.ts';
import { useQuery } from '#core/screen/useQuery.ts';
import { useWaitingDiaries } from '#diary/useWaitingDiaries.ts';
import { useDatabase } from '#platform/objectdb/useDatabase.ts';
import { useUser } from '#services/useStores.ts';
import { Remembered } from '#tasks/observers/Remembered.ts';
import { buildWeekFilmItems, type FilmItem } from './buildWeekFilmItems.ts';

/** `firstDay` is "YYYY-MM-DD". The same list until a record changes. */
export function useWeekFilmItems(firstDay: string): FilmItem[] {
  const database = useDatabase();
  const user = useUser();
  // Decides, next to the records themselves, which diaries count as written, so it is one of the
  // keys below.
  const waiting = useWaitingDiaries();
  // `buildWeekFilmItems` reads the database itself; these results serve only as keys that tell
  // when to build again. If it starts to read another kind of record, that needs a query here too,
  // or the list goes stale.
  const records = [
    useQuery(Task),
    useQuery(RecurringTask),
    useQuery(RecurringTaskDateRecord),
    useQuery(Diary),
    useQuery(Note),
  ];
  // Made once per mounted component, so the remembered list survives its renders.
  const [remembered] = useState(() => new Remembered<FilmItem[]>());
  return remembered.get([database, user, firstDay, waiting, ...records], () =>
    buildWeekFilmItems(database, user, firstDay, waiting),
  );
}
