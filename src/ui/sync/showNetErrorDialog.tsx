// Tells the user why a setting could not be saved, from code that may be no screen.
import { Shared } from '#core/shared/Shared.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './showNetErrorDialog.module.css';

/** Does nothing before the first user's screens exist. */
export function showNetErrorDialog(): void {
  Shared.baseStore?.customDialogStore.show({
    label: '数据同步状态',
    renderContent: () => <ConnectStateView />,
  });
}

/** Says that some features need a working sync. */
export function ConnectStateView() {
  return (
    <div className={css.panel}>
      <h2 className={css.heading}>数据同步状态: </h2>
      <p className={css.tip}>
        <IconFont name="icon_tips" size={14} color="var(--title)" />
        部分功能需要数据同步正常，请保持网络通畅
      </p>
    </div>
  );
}
