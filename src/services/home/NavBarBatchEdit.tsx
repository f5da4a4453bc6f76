// The top bar of the home tab's task lists, with a menu for what can be done with all of their tasks.
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { Shared } from '#core/shared/Shared.ts';
import { openTaskOrderSetting } from '#tasks/order/taskOrderStore.ts';
import { PopMenuCard, PopMenuItem } from '#ui/menus/PopMenuCard.tsx';
import { BarMenuButton } from '#ui/menus/SmartPopButton.tsx';
import { useBatchEdit, type BatchEditStore } from './BatchEditProvider.tsx';
import { HomeNavBar } from './HomeNavBar.tsx';
import css from './NavBarBatchEdit.module.css';

interface NavBarBatchEditProps {
  title?: string;
  /** In place of the title, and of the menu. */
  renderTitleView?: () => ReactNode;
  renderRightView?: () => ReactNode;
}

export function NavBarBatchEdit({ title, renderTitleView, renderRightView }: NavBarBatchEditProps) {
  return (
    <HomeNavBar
      renderTitleView={() => (
        <div className={css.title}>{title ? <h1>{title}</h1> : renderTitleView?.()}</div>
      )}
      renderRightView={renderRightView ?? (() => <MoreButton />)}
    />
  );
}

interface MoreButtonProps {
  /** In the button's upper right corner. */
  badge?: ReactNode;
  /** Entries above those for the tasks. */
  renderItems?: () => ReactNode;
}

export function MoreButton({ badge, renderItems }: MoreButtonProps) {
  const batchEdit = useBatchEdit();
  return (
    <BarMenuButton
      renderPopView={() => (
        <PopMenuCard>
          {renderItems?.()}
          <TaskItems batchEdit={batchEdit} />
        </PopMenuCard>
      )}
    >
      {badge}
    </BarMenuButton>
  );
}

/** Drawn outside the provider. */
const TaskItems = observer(function TaskItems({ batchEdit }: { batchEdit: BatchEditStore }) {
  return (
    <>
      {batchEdit.isOffered && (
        <PopMenuItem title="批量编辑" onPress={() => batchEdit.navigateToBatchEdit()} />
      )}
      <PopMenuItem title="顺序设置" onPress={() => openTaskOrderSetting(Shared.navigationRef)} />
    </>
  );
});
