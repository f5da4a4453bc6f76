// Shows the dialog with any content of the user's stores. The shell mounts it once.
import { observer } from 'mobx-react-lite';
import { ModalLayer } from '#platform/screen/ModalLayer.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './dialogs.module.css';
import { useStores } from './useStores.ts';

/** Milliseconds, for the card and the shade below it. */
const TIMING = 100;

export const VKCustomDialog = observer(function VKCustomDialog() {
  const { customDialogStore } = useStores();
  const { title, renderContent, showClose = true, contentStyle, onModalShow } = customDialogStore.content;
  const close = () => customDialogStore.hide();
  return (
    <ModalLayer
      isVisible={customDialogStore.visible}
      label={title}
      className={`${css.card} ${css.custom}`}
      style={contentStyle}
      backdropColor="#00000022"
      backdropOpacity={0.8}
      animationIn="fadeIn"
      animationOut="zoomOut"
      animationInTiming={TIMING}
      animationOutTiming={TIMING}
      backdropTransitionInTiming={TIMING}
      backdropTransitionOutTiming={TIMING}
      onModalShow={onModalShow}
      onModalHide={() => customDialogStore.onDidHide()}
      onBackButtonPress={showClose ? close : undefined}
    >
      {title && <h2 className={css.heading}>{title}</h2>}
      {renderContent?.()}
      {showClose && (
        <button type="button" className={css.close} aria-label="关闭" onClick={close}>
          <IconFont name="icon_error" size={14} />
        </button>
      )}
    </ModalLayer>
  );
});
