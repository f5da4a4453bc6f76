// Shows the action sheet of the user's stores. The shell mounts it once.
import { observer } from 'mobx-react-lite';
import { MARGIN_8 } from '#core/constants.ts';
import { useSafeAreaStore } from '#core/useSafeAreaStore.ts';
import { CommonTrueSheet } from '#ui/overlays/CommonTrueSheet.tsx';
import { useStores } from './useStores.ts';
import css from './VKBottomSheetModal.module.css';

export const VKBottomSheetModal = observer(function VKBottomSheetModal() {
  const { bottomSheetStore } = useStores();
  const { title, message, actions, cancelText = '取消', onPressIndex } = bottomSheetStore.content;
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  const dismiss = () => void bottomSheetStore.bottomSheetRef?.dismiss();
  return (
    <CommonTrueSheet
      mRef={(handle) => {
        bottomSheetStore.bottomSheetRef = handle;
      }}
      label={title || message}
      grabber={false}
      backgroundColor="transparent"
    >
      <div className={css.groups} style={{ paddingBottom: insetBottom + MARGIN_8 }}>
        <div className={css.group}>
          {(title || message) && (
            <header className={css.header}>
              {title && <h2>{title}</h2>}
              {message && <p>{message}</p>}
            </header>
          )}
          {actions.map((action, index) => (
            <button
              key={action.title}
              type="button"
              className={`flush ${css.action}`}
              data-destructive={action.destructive}
              onClick={() => {
                onPressIndex?.(index);
                dismiss();
              }}
            >
              {action.title}
            </button>
          ))}
        </div>
        <div className={css.group}>
          <button type="button" className={`flush ${css.action} ${css.cancel}`} onClick={dismiss}>
            {cancelText}
          </button>
        </div>
      </div>
    </CommonTrueSheet>
  );
});
