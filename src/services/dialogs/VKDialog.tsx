// Show the dialogs of the user's stores. The shell mounts each once.
import { observer } from 'mobx-react-lite';
import type { CSSProperties } from 'react';
import { ModalLayer } from '#platform/screen/layers/ModalLayer.tsx';
import { useStores } from '#services/useStores.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './VKDialog.module.css';

/** The question. */
export const VKDialog = observer(function VKDialog() {
  // `visible` and `content` change at different times: `hide` only lowers `visible`, so the card
  // keeps its words while it fades. `onModalHide` then lets the store clear the content and run
  // the callback that waited.
  const { dialogStore } = useStores();
  const { title, detail, cancelText, onPressCancel, sureText, onPressSure, ...rest } = dialogStore.content;
  // Takes both the text and the callback. A dialog with only `sureText` gets no refusing button,
  // and "back" is given no handler either.
  const refuse = cancelText && onPressCancel ? () => dialogStore.hide(onPressCancel) : undefined;
  const agree = () => {
    // Only an explicit `false` keeps the dialog open and runs the callback at once; whoever asked
    // must then call `hide`. Left out, the callback is handed to `hide` and runs after the fade.
    if (rest.dismissOnSure === false) onPressSure?.();
    else dialogStore.hide(onPressSure);
  };
  return (
    <ModalLayer
      isVisible={dialogStore.visible}
      label={title}
      className={`${css.card} ${css.question}`}
      style={rest.contentStyle}
      backdropColor="var(--scrim)"
      backdropOpacity={1}
      animationIn="fadeIn"
      animationOut="fadeOut"
      onModalHide={() => dialogStore.onDidHide()}
      onBackButtonPress={refuse}
    >
      {title && <h2 className={css.title}>{title}</h2>}
      {detail && (
        <div className={`scroller ${css.detail}`}>
          {/* The browser balances paragraphs, not the lines of one. */}
          {detail.split('\n').map((line, index) => (
            <p key={index}>{line}</p>
          ))}
        </div>
      )}
      <div className={css.buttons}>
        {refuse && <Answer text={cancelText!} style={rest.cancelProps} onPress={refuse} />}
        {sureText && onPressSure && <Answer text={sureText} style={rest.sureProps} isSure onPress={agree} />}
      </div>
    </ModalLayer>
  );
});

interface AnswerProps {
  text: string;
  style?: CSSProperties;
  /**
   * Ends up as the `data-sure` attribute for the stylesheet; the refusing button leaves it out.
   */
  isSure?: boolean;
  onPress: () => void;
}

/**
 * `style` comes from the request as inline style and so wins over the class.
 */
function Answer({ text, style, isSure, onPress }: AnswerProps) {
  return (
    <button type="button" className={css.answer} data-sure={isSure} style={style} onClick={onPress}>
      {text}
    </button>
  );
}

/** Milliseconds, for the card and the shade below it. */
const TIMING = 100;

/** With any content. */
export const VKCustomDialog = observer(function VKCustomDialog() {
  // Works with its store as the question does, but the content draws its own buttons and has to
  // call `hide` itself to close.
  const { customDialogStore } = useStores();
  // Content is an empty object before the first dialog and after each one has gone, so
  // `renderContent` may be missing here.
  const { label, renderContent, showClose = true, ...rest } = customDialogStore.content;
  // Shared by the mark and "back"; `onClose` runs once the dialog has left the screen. Content
  // that calls `hide` directly does not trigger `onClose`.
  const close = () => customDialogStore.hide(rest.onClose);
  return (
    <ModalLayer
      isVisible={customDialogStore.visible}
      label={label}
      className={`${css.card} ${css.custom}`}
      style={rest.contentStyle}
      backdropColor="#00000022"
      backdropOpacity={0.8}
      animationIn="fadeIn"
      animationOut="zoomOut"
      animationInTiming={TIMING}
      animationOutTiming={TIMING}
      backdropTransitionInTiming={TIMING}
      backdropTransitionOutTiming={TIMING}
      onModalShow={rest.onModalShow}
      onModalHide={() => customDialogStore.onDidHide()}
      onBackButtonPress={close}
    >
      {renderContent?.()}
      {showClose && (
        <button type="button" className={css.close} aria-label="关闭" onClick={close}>
          <IconFont name="icon_error" size={14} />
        </button>
      )}
    </ModalLayer>
  );
});
