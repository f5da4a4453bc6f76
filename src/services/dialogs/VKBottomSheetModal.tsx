// Show the bottom sheets of the user's stores. The shell mounts each once.
import { observer } from 'mobx-react-lite';
import { Fragment } from 'react';
import { MARGIN_8 } from '#core/constants.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { useWindowSize } from '#platform/screen/window/viewport.ts';
import { useStores } from '#services/useStores.ts';
import { CommonTrueSheet } from '#ui/overlays/CommonTrueSheet.tsx';
import { snapPointsToDetents } from '#ui/overlays/snapPointsToDetents.ts';
import css from './VKBottomSheetModal.module.css';

/** The action sheet. */
export const VKBottomSheetModal = observer(function VKBottomSheetModal() {
  // The sheet stays mounted and hands itself to the store through `attach`. A new request then
  // only re-renders this observer with other words and actions.
  const { bottomSheetStore } = useStores();
  // Without a request there are no actions and no heading, and only the cancel button is rendered.
  const { title, message, actions = [], onPressIndex } = bottomSheetStore.request ?? {};
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  return (
    <CommonTrueSheet
      ref={bottomSheetStore.attach}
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
                // Must come before the callback: `hide` also calls off a request that waits for
                // open sheets, so in the other order it would cancel an action sheet that the
                // callback has just asked for. It is not awaited, so the callback runs while this
                // sheet is still leaving.
                void bottomSheetStore.hide();
                // The position in `actions`, counted from 0; cancelling reports nothing. The
                // titles serve as React keys and so have to differ within one request.
                onPressIndex?.(index);
              }}
            >
              {action.title}
            </button>
          ))}
        </div>
        <div className={css.group}>
          <button
            type="button"
            className={`flush ${css.action} ${css.cancel}`}
            onClick={() => void bottomSheetStore.hide()}
          >
            取消
          </button>
        </div>
      </div>
    </CommonTrueSheet>
  );
});

/** With any content. */
export const VKBottomModal = observer(function VKBottomModal() {
  // The content is keyed by `showing`: when that changes, React mounts it anew and no state of the
  // previous content is carried over.
  const { bottomModalStore } = useStores();
  // All three are undefined without a request. `modalProps` is spread first, so it cannot replace
  // the `ref` or the `detents` set after it.
  const { renderContent, contentHeight, modalProps } = bottomModalStore.request ?? {};
  // The resting heights are worked out from the window's height on each render, so they follow
  // when the window is resized.
  const { height } = useWindowSize();
  return (
    <CommonTrueSheet
      {...modalProps}
      ref={bottomModalStore.attach}
      detents={snapPointsToDetents(contentHeight, height)}
    >
      <Fragment key={bottomModalStore.showing}>{renderContent?.()}</Fragment>
    </CommonTrueSheet>
  );
});
