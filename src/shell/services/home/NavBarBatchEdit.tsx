// The top bar of the home tab's task lists, with a menu for what can be done with all of their tasks.
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { VKFloatingViewPosition } from '#core/constants.ts';
import { Shared } from '#core/shared/Shared.ts';
import { openTaskOrderSetting } from '#tasks/order/taskOrderStore.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { PopMenuCard, PopMenuItem } from '#ui/menus/PopMenuCard.tsx';
import { PopButton } from '#ui/menus/SmartPopButton.tsx';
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
    <PopButton
      className="icon-button flush"
      aria-label="更多"
      position={VKFloatingViewPosition.BOTTOM_RIGHT}
      offsetX={-10}
      offsetY={4}
      renderPopView={() => (
        <PopMenuCard>
          {renderItems?.()}
          <TaskItems batchEdit={batchEdit} />
        </PopMenuCard>
      )}
    >
      <IconFont name="icon_more" size={28} />
      {badge}
    </PopButton>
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
