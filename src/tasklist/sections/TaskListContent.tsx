// The sections of one scope, each open or closed as the user left it.
import { useCallback, useRef, useState } from 'react';
import { MARGIN_16 } from '#core/constants.ts';
import { useElementSize } from '#platform/screen/useElementSize.ts';
import { TASK_HEADER_FINISHED, TASK_HEADER_ISABANDONED } from '#tasks/sectionIds.ts';
import { EmptyView } from '#ui/controls/EmptyView.tsx';
import { CollectionTaskList } from './CollectionTaskList.tsx';
import type { ListScope } from './readSections.ts';
import css from './TaskListScene.module.css';
import { useTaskWithEid, type CollapsedSections } from './useTaskWithEid.ts';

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
  const box = useRef<HTMLDivElement>(null);
  const height = useElementSize(box)?.height ?? 0;
  const [collaspeInfo, setCollaspeInfo] = useState(CLOSED_AT_FIRST);
  const toggle = useCallback(
    (key: string) => setCollaspeInfo((flags) => ({ ...flags, [key]: !flags[key] })),
    [],
  );
  const paddingBottom = MARGIN_16 + bottomInset;
  return (
    <div ref={box} className={css.content}>
      <CollectionTaskList
        sections={useTaskWithEid({ ...scope, collaspeInfo })}
        onToggleSection={toggle}
        bottomInset={bottomInset}
        paddingBottom={paddingBottom}
        ListEmptyComponent={
          <EmptyView
            height={Math.max(height - paddingBottom, 0)}
            tips="没有任务，快去添加吧!"
            onPress={onAdd}
            hideOnWallpaper
          />
        }
      />
    </div>
  );
}
