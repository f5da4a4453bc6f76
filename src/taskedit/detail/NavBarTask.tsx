// The top bar of a task's page: it tells the list that the task stands in, and moves it to another.
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import type { Task } from '#core/schema/Task.ts';
import { moveTargetOf, useCategoryFromTask } from '#lists/useCategoryFromTask.ts';
import { NavBar } from '#services/NavBar.tsx';
import { useStores } from '#services/useStores.ts';
import { isOpenList } from '#tasks/recurring/listMoves.ts';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { toastIfFailed } from '#tasks/TaskResult.ts';
import { TaskService } from '#tasks/TaskService.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './NavBarTask.module.css';

interface NavBarTaskProps {
  task: Task;
  /** The task that the page shows at that moment. */
  findTask: () => Task;
  renderRightView: () => ReactNode;
}

export const NavBarTask = observer(function NavBarTask({ task, findTask, renderRightView }: NavBarTaskProps) {
  const { categoryListStore } = useStores();
  const { mainListPure, subListPure, listTitle } = useCategoryFromTask(task);
  const [isExpand, setIsExpand] = useState(false);

  const pickList = () => {
    setIsExpand(true);
    categoryListStore.show({
      mainCategoryId: mainListPure?._id,
      subCategoryId: subListPure?._id,
      onlyMainCategory: isOpenList(task.categoryId),
      onDismiss: () => setIsExpand(false),
      onPressItem(item) {
        void categoryListStore.hide();
        toastIfFailed(TaskService.move(toTaskRef(findTask()), moveTargetOf(item)));
      },
    });
  };
  return (
    <NavBar
      renderTitleView={() => (
        <h1 className={css.title}>
          <button type="button" className="small" aria-expanded={isExpand} onClick={pickList}>
            <span>{listTitle}</span>
            <IconFont name="icon_down" size={14} />
          </button>
        </h1>
      )}
      renderRightView={renderRightView}
    />
  );
});
