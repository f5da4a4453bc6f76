// The sections of one scope, each open or closed as the user left it.
import { useState } from 'react';
import { MARGIN_16 } from '#core/constants.ts';
import { TASK_HEADER_FINISHED, TASK_HEADER_ISABANDONED } from '#tasks/order/sectionIds.ts';
import { EmptyView } from '#ui/controls/EmptyView.tsx';
import { CollectionTaskList } from './CollectionTaskList.tsx';
import type { ListScope } from './readSections.ts';
import { useTaskWithEid, type CollapsedSections } from './useTaskWithEid.ts';

/**
 * Keeps the flags of collapsed sections and feeds them to `useTaskWithEid`, whose sections go to
 * the list. A pressed header changes its flag, which yields new sections. The flags live in this
 * component and start afresh when it mounts again.
 */
interface TaskListContentProps extends ListScope {
  bottomInset: number;
  /** Opens the sheet for a new task. */
  onAdd: () => void;
}

const CLOSED_AT_FIRST: CollapsedSections = {
  [TASK_HEADER_FINISHED]: true,
  [TASK_HEADER_ISABANDONED]: true,
};

export function TaskListContent({ bottomInset, onAdd, ...scope }: TaskListContentProps) {
  const [collaspeInfo, setCollaspeInfo] = useState(CLOSED_AT_FIRST);
  // A section without a flag counts as undefined, so its first press stores true and the next one
  // false.
  const toggle = (key: string) => setCollaspeInfo((flags) => ({ ...flags, [key]: !flags[key] }));
  // Used twice: for 80 the empty view gets `calc(100% - 80px)` and the list adds 80 below it,
  // which together fill the scroller.
  const paddingBottom = MARGIN_16 + bottomInset;
  return (
    <CollectionTaskList
      sections={useTaskWithEid({ ...scope, collaspeInfo })}
      onToggleSection={toggle}
      bottomInset={bottomInset}
      paddingBottom={paddingBottom}
      ListEmptyComponent={
        <EmptyView
          height={`calc(100% - ${paddingBottom}px)`}
          tips="没有任务，快去添加吧!"
          onPress={onAdd}
          hideOnWallpaper
        />
      }
    />
  );
}
