// The inbox: all tasks that are in no list.
import { VKFloatingViewPosition } from '#core/constants.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { BatchEditProvider } from '#services/home/BatchEditProvider.tsx';
import { NavBarBatchEdit } from '#services/home/NavBarBatchEdit.tsx';
import { TaskListScene } from '#tasklist/sections/TaskListScene.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { PopButton } from '#ui/menus/SmartPopButton.tsx';
import css from './CollectionBoxContent.module.css';

export const CollectionBoxContent = () => (
  <BatchEditProvider>
    <NavBarBatchEdit renderTitleView={() => <InboxTitle />} />
    <TaskList />
  </BatchEditProvider>
);

function TaskList() {
  const tabBarHeight = useSafeAreaStore((store) => store.tabBarHeight);
  return <TaskListScene bottomInset={tabBarHeight} />;
}

const InboxTitle = () => (
  <h1>
    <PopButton
      className={css.title}
      position={VKFloatingViewPosition.BOTTOM_LEFT}
      offsetX={-60}
      offsetY={4}
      renderPopView={() => <p className={css.tip}>所有清单以外的任务都会显示在这里</p>}
    >
      收集箱
      <IconFont name="icon_question" size={16} color="var(--sub-title)" />
    </PopButton>
  </h1>
);
