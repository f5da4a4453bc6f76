// The tasks of a list or of a day, to tick and to change together. They can be put in order here too.
import { observer } from 'mobx-react-lite';
import { useEffect, useLayoutEffect, useMemo, useState } from 'react';
import { MARGIN_16 } from '#core/constants.ts';
import { TaskType } from '#core/dates/getDateStr.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { tabBarContentInset } from '#core/screen/tabBarMetrics.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { Task } from '#core/schema/Task.ts';
import { useDatabase } from '#platform/objectdb/useDatabase.ts';
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import { useIsFocusedNew } from '#platform/screen/navigation/useNavigation.ts';
import { BaseStore } from '#services/BaseStore.ts';
import type { BatchEditSource, RootRoutes } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import type { AnyTask } from '#tasklist/cell/AnyTask.ts';
import { TaskCell } from '#tasklist/cell/TaskCell.tsx';
import { makePositionList } from '#tasklist/drag/makePositionList.ts';
import { makePositionInfoFromTask, makeTaskUniqueId } from '#tasklist/drag/positionInfo.ts';
import {
  DraggableTaskList,
  layOutSections,
  type TaskPosition,
} from '#tasklist/sections/CollectionTaskList.tsx';
import { FadingBottom } from '#tasklist/sections/FadingBottom.tsx';
import type { ListScope } from '#tasklist/sections/readSections.ts';
import { type CollapsedSections, useTaskWithEid } from '#tasklist/sections/useTaskWithEid.ts';
import type { ShownTask } from '#tasks/observers/DayLists.ts';
import { useTasksWithDate } from '#tasks/observers/useTasksWithDays.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { EmptyView } from '#ui/controls/EmptyView.tsx';
import { ReadableWidth } from '#ui/controls/ReadableWidth.tsx';
import { TaskBatchEditPanel } from './TaskBatchEditPanel.tsx';
import { TaskSelection } from './TaskSelection.ts';

export const BatchEditPage = screenObserver<BaseStore, ScreenProps<RootRoutes, 'BatchEditPage'>>(
  BaseStore,
  ({ navigation, route }) => <BatchEditPageContent source={route.params.source} onDone={navigation.goBack} />,
  { navProps: { title: '批量编辑' }, showSafeBottom: false },
);

interface ContentProps {
  onDone: () => void;
}

const BatchEditPageContent = ({ source, onDone }: ContentProps & { source: BatchEditSource }) =>
  source.type === 'section' ? (
    <BatchEditSectionContent eid={source.eid} subEid={source.subEid} isAll={source.isAll} onDone={onDone} />
  ) : (
    <BatchEditSingleDateContent date={source.date} onDone={onDone} />
  );

const ALL_OPEN: CollapsedSections = {};

function BatchEditSectionContent({ onDone, ...scope }: ContentProps & ListScope) {
  const sections = useTaskWithEid({ ...scope, collaspeInfo: ALL_OPEN });
  const positions = useMemo(() => layOutSections(sections), [sections]);
  return <BatchEditList positions={positions} onDone={onDone} />;
}

function BatchEditSingleDateContent({ date, onDone }: ContentProps & { date: string }) {
  const tasks = useTasksWithDate({
    task_result: activeObjects(useDatabase(), Task),
    date,
    isFocused: useIsFocusedNew(),
  });
  useStoredOccurrences(tasks);
  const positions = useMemo(
    () =>
      makePositionList<ShownTask>({ list: tasks, initTop: 0, getInfo: makePositionInfoFromTask })
        .positionList,
    [tasks],
  );
  return <BatchEditList positions={positions} onDone={onDone} />;
}

/** Only a stored task can be changed alone. Each occurrence is tried once. */
function useStoredOccurrences(tasks: readonly ShownTask[]): void {
  const [tried] = useState(() => new Set<string>());
  useEffect(() => {
    const missing = tasks.filter((task) => 'isVirtual' in task && !tried.has(makeTaskUniqueId(task)));
    if (missing.length === 0) return;
    for (const task of missing) tried.add(makeTaskUniqueId(task));
    TaskService.materializeMany(missing.map(toTaskRef));
  }, [tasks, tried]);
}

interface BatchEditListProps extends ContentProps {
  positions: readonly TaskPosition[];
}

const isStored = (task: AnyTask) => !('isVirtual' in task && task.isVirtual);

const BatchEditList = observer(function BatchEditList({ positions, onDone }: BatchEditListProps) {
  const [selection] = useState(() => new TaskSelection());
  const [renderTask] = useState(() => (task: AnyTask) => (
    <SelectableTask task={task} selection={selection} />
  ));
  const bottomInset = tabBarContentInset(useSafeAreaStore(({ bottom }) => bottom));
  useLayoutEffect(() => {
    const ids = positions.flatMap((row) => (row.type === 'task' && isStored(row.data) ? row.data._id : []));
    selection.offer(ids);
  }, [positions, selection]);
  return (
    <>
      <ReadableWidth style={{ height: '100%' }}>
        <FadingBottom bottomInset={bottomInset}>
          <DraggableTaskList
            positions={positions}
            renderTask={renderTask}
            bottomInset={bottomInset}
            paddingBottom={bottomInset + MARGIN_16}
            ListEmptyComponent={<EmptyView height={400} tips="没有任务" />}
          />
        </FadingBottom>
      </ReadableWidth>
      <TaskBatchEditPanel selection={selection} onDone={onDone} />
    </>
  );
});

interface SelectableTaskProps {
  task: AnyTask;
  selection: TaskSelection;
}

const SelectableTask = observer(function SelectableTask({ task, selection }: SelectableTaskProps) {
  const { height } = makePositionInfoFromTask(task);
  const toggle = () => {
    if (isStored(task)) selection.toggle(task._id);
  };
  return (
    <TaskCell
      task={task}
      type={TaskType.today}
      selectMode
      isSelected={isStored(task) && selection.ids.has(task._id)}
      onPressSelect={toggle}
      onPress={toggle}
      contentStyle={{ height, padding: '0 8px 0 12px' }}
    />
  );
});
