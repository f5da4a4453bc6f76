// The tasks of the inbox, of a list or of a part of it. Its repeating rules, if it has any, stand on a second tab.
import { memo, useEffect, useRef, useState } from 'react';
import { MARGIN_16 } from '#core/constants.ts';
import { FilterType } from '#core/records/taskFilters.ts';
import { useElementSize } from '#platform/screen/window/measureInWindow.ts';
import { useBatchEdit } from '#services/home/BatchEditProvider.tsx';
import { rootNavigation } from '#services/RootRoutes.ts';
import { useStores } from '#services/useStores.ts';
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
  /** Of several scenes side by side, the one in view: batch editing takes up its tasks. */
  isActive?: boolean;
  /** Height of the bars that cover the scene's lower edge. */
  bottomInset?: number;
}

/** Between the add button and those bars. */
const ROOM_BELOW_BUTTON = 60;

export const TaskListScene = memo(function TaskListScene({
  bottomInset = 0,
  isActive = true,
  ...scope
}: TaskListSceneProps) {
  const { eid, subEid, isAll } = scope;
  const scene = useRef<HTMLDivElement>(null);
  const size = useElementSize(scene);
  const { taskCreateStore } = useStores();
  const rules = useRecurringTask({
    filterParams: [{ type: FilterType.CATEGORY, categoryId: eid, subCategoryId: subEid, isAll }],
  });
  const [shownTab, setShownTab] = useState(0);
  if (rules.length === 0 && shownTab !== 0) setShownTab(0);
  useBatchEditStart(scope, isActive, shownTab === 0);
  const add = () => taskCreateStore.show({ date: null, categoryId: eid, subCategoryId: subEid });
  return (
    <div ref={scene} className={css.scene}>
      <FadingBottom bottomInset={bottomInset}>
        <RLTabs renderTabBar={SegmentTabBar} onChangeTab={({ i }) => setShownTab(i)}>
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

/** Repeating rules can't be edited so. */
function useBatchEditStart({ eid, subEid, isAll }: ListScope, isActive: boolean, showsTasks: boolean): void {
  const batchEdit = useBatchEdit();
  useEffect(() => {
    if (isActive) batchEdit.setCanBatchEdit(showsTasks);
  }, [batchEdit, isActive, showsTasks]);
  useEffect(() => {
    if (!isActive) return undefined;
    const start = () =>
      rootNavigation.navigate('BatchEditPage', {
        source: { type: 'section', source: 'taskListScene', eid, subEid, isAll },
      });
    batchEdit.addBatchEditStartListener(start);
    return () => batchEdit.removeBatchEditStartListener(start);
  }, [batchEdit, isActive, eid, subEid, isAll]);
}
