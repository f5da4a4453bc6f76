// The tasks of the inbox, of a list or of a part of it, as sections that follow every change while the screen is in front.
import { useMemo } from 'react';
import { startOfDay } from '#core/dates/day.ts';
import { useDatabase } from '#platform/objectdb/useDatabase.ts';
import { useSteady } from '#platform/screen/gestures/useSteady.ts';
import { useIsFocusedNew } from '#platform/screen/navigation/useNavigation.ts';
import { useTodayUpdateContext } from '#services/useTodayUpdateContext.ts';
import { useTaskView } from '#tasks/observers/useTaskView.ts';
import { readSections, tasksOf, type DatedSection, type ListScope } from './readSections.ts';

/** By section id; a missing one is open. */
export type CollapsedSections = Readonly<Record<string, boolean>>;

export interface TaskSection extends DatedSection {
  readonly isCollapsed: boolean;
}

interface ScopeWithFlags extends ListScope {
  collaspeInfo: CollapsedSections;
}

export function useTaskWithEid({ eid, subEid, isAll, collaspeInfo }: ScopeWithFlags): readonly TaskSection[] {
  const database = useDatabase();
  useTodayUpdateContext();
  const today = startOfToday();
  const read = useMemo(
    () => readSections(tasksOf(database, { eid, subEid, isAll }), today),
    [database, eid, subEid, isAll, today],
  );
  const sections = useSteady(useTaskView(read, useIsFocusedNew()));
  return useMemo(
    () => sections.map((section) => ({ ...section, isCollapsed: collaspeInfo[section.key] ?? false })),
    [sections, collaspeInfo],
  );
}

/** An instant, because the same day begins at another one in another time zone. */
const startOfToday = () => startOfDay(new Date()).getTime();
