// The tasks of the inbox, of a list or of a part of it. Its repeating rules, if it has any, stand on a second tab.
import { memo, useRef } from 'react';
import { MARGIN_16 } from '#core/constants.ts';
import { FilterType } from '#core/records/taskFilters.ts';
import { useElementSize } from '#platform/screen/window/measureInWindow.ts';
import { useStores } from '#shell/services/useStores.ts';
import { useRecurringTask } from '#tasks/observers/useRecurringTask.ts';
import { BottomDraggableBox } from '#ui/controls/BottomDraggableBox.tsx';
import { RLTab, RLTabs } from '#ui/tabs/RLTabs.tsx';
import { SegmentTabBar } from '#ui/tabs/SegmentTabBar.tsx';
import { RecurringTaskList } from '#tasklist/rules/RecurringTaskList.tsx';
import { FadingBottom } from './FadingBottom.tsx';
import type { ListScope } from './readSections.ts';
import { TaskListContent } from './TaskListContent.tsx';
import css from './TaskListScene.module.css';

interface TaskListSceneProps extends ListScope {
  /** Height of the bars that cover the scene's lower edge. */
  bottomInset?: number;
}

/** Between the add button and those bars. */
const ROOM_BELOW_BUTTON = 60;

export const TaskListScene = memo(function TaskListScene({ bottomInset = 0, ...scope }: TaskListSceneProps) {
  const { eid, subEid, isAll } = scope;
  const scene = useRef<HTMLDivElement>(null);
  const size = useElementSize(scene);
  const { taskCreateStore } = useStores();
  const rules = useRecurringTask({
    filterParams: [{ type: FilterType.CATEGORY, categoryId: eid, subCategoryId: subEid, isAll }],
  });
  const add = () => taskCreateStore.show({ date: null, categoryId: eid, subCategoryId: subEid });
  return (
    <div ref={scene} className={css.scene}>
      <FadingBottom bottomInset={bottomInset}>
        <RLTabs renderTabBar={SegmentTabBar}>
          <RLTab key="normal" title="常规任务">
            <TaskListContent {...scope} bottomInset={bottomInset} onAdd={add} />
          </RLTab>
          {rules.length > 0 && (
            <RLTab key="recurring" title="周期任务">
              <RecurringTaskList recurringTasks={rules.items} bottomInset={MARGIN_16 + bottomInset} />
            </RLTab>
          )}
        </RLTabs>
      </FadingBottom>
      {size && (
        <BottomDraggableBox height={size.height} bottom={ROOM_BELOW_BUTTON + bottomInset} onPress={add} />
      )}
    </div>
  );
});
