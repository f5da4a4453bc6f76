// Shows the confirm dialog of the user's stores. The shell mounts it once.
import { observer } from 'mobx-react-lite';
import type { CSSProperties } from 'react';
import { ModalLayer } from '#platform/screen/ModalLayer.tsx';
import css from './dialogs.module.css';
import { useStores } from './useStores.ts';

export const VKDialog = observer(function VKDialog() {
  const { dialogStore } = useStores();
  const { title, detail, cancelText, onPressCancel, sureText, onPressSure, ...rest } = dialogStore.content;
  const agree = () => {
    if (rest.dismissOnSure === false) onPressSure?.();
    else dialogStore.hide(onPressSure);
  };
  return (
    <ModalLayer
      isVisible={dialogStore.visible}
      label={title}
      className={`${css.card} ${css.question}`}
      backdropColor="var(--scrim)"
      backdropOpacity={1}
      animationIn="fadeIn"
      animationOut="fadeOut"
      onModalHide={() => dialogStore.onDidHide()}
    >
      {title && <h2 className={css.title}>{title}</h2>}
      {detail && <p className={`scroller ${css.detail}`}>{detail}</p>}
      <div className={css.buttons}>
        {cancelText && onPressCancel && (
          <Answer
            text={cancelText}
            style={rest.cancelProps}
            onPress={() => dialogStore.hide(onPressCancel)}
          />
        )}
        {sureText && onPressSure && <Answer text={sureText} style={rest.sureProps} isSure onPress={agree} />}
      </div>
    </ModalLayer>
  );
});

interface AnswerProps {
  text: string;
  style?: CSSProperties;
  isSure?: boolean;
  onPress: () => void;
}

function Answer({ text, style, isSure, onPress }: AnswerProps) {
  return (
    <button type="button" className={css.answer} data-sure={isSure} style={style} onClick={onPress}>
      {text}
    </button>
  );
}
