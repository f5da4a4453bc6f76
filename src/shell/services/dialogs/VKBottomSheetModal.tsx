// Show the bottom sheets of the user's stores. The shell mounts each once.
import { observer } from 'mobx-react-lite';
import { Fragment } from 'react';
import { MARGIN_8 } from '#core/constants.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { useStores } from '#shell/services/useStores.ts';
import { CommonTrueSheet } from '#ui/overlays/CommonTrueSheet.tsx';
import { VKBottomModal } from '#ui/overlays/VKBottomModal.tsx';
import css from './VKBottomSheetModal.module.css';

/** The action sheet. */
export const VKBottomSheetModal = observer(function VKBottomSheetModal() {
  // The sheet stays mounted between showings. As an observer, this component draws again when the
  // observable state it reads from the store changes.
  const { bottomSheetStore } = useStores();
  // The default label stands in only when `cancelText` is undefined.
  const { title, message, actions, cancelText = '取消', onPressIndex } = bottomSheetStore.content;
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  // Looks the handle up at the moment of the press, not when this was drawn, and does nothing
  // while the store holds none.
  const dismiss = () => void bottomSheetStore.bottomSheetRef?.dismiss();
  return (
    <CommonTrueSheet
      mRef={(handle) => {
        // `dismiss` above goes through this same field, so without the assignment neither the
        // actions nor the cancel button could close the sheet.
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
                // Reports the position in `actions`, counted from 0: pressing the second action
                // gives 1. Cancelling calls `dismiss` alone, so the caller hears nothing of it
                // here.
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

/** With any content. */
export const VKBottomModalContainer = observer(function VKBottomModalContainer() {
  const { bottomModalStore } = useStores();
  // Without content all three are undefined. The modal is still drawn, with an empty body, so that
  // the store keeps its handle. The body is keyed by `openings`: another number there mounts the
  // content anew, and no component state is carried over from the showing before.
  const { renderContent, contentHeight, modalProps } = bottomModalStore.content ?? {};
  return (
    <VKBottomModal
      {...modalProps}
      ref={(handle) => {
        bottomModalStore.ref = handle;
      }}
      renderContent={() => <Fragment key={bottomModalStore.openings}>{renderContent?.()}</Fragment>}
      customContentHeight={contentHeight}
    />
  );
});
