// What the one-line entry sheet holds: a heading, the field and the button that sends it.
import { useState } from 'react';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { useSubmitOnEnter } from '#platform/screen/window/useSubmitOnEnter.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './CreateEasyTaskListModal.module.css';
import { TrueSheetAutoFocusTextInput } from './TrueSheetAutoFocusTextInput.tsx';

interface CreateEasyTaskListModalProps {
  navTitle: string;
  /** What the field shows until the user types. */
  title: string;
  placeHolder: string;
  maxLength: number;
  onEditText: (text: string) => Promise<void>;
}

export function CreateEasyTaskListModal({
  navTitle,
  title,
  placeHolder,
  maxLength,
  onEditText,
}: CreateEasyTaskListModalProps) {
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  const [typed, setTyped] = useState<string | null>(null);
  const text = typed ?? title;
  const [isBusy, setIsBusy] = useState(false);
  const submit = async () => {
    if (isBusy) return;
    setIsBusy(true);
    try {
      await onEditText(text);
    } finally {
      setIsBusy(false);
    }
  };
  const submitOnEnter = useSubmitOnEnter(() => void submit());

  return (
    <div style={{ paddingBottom: insetBottom }}>
      <h2 className={css.heading}>{navTitle}</h2>
      <div className={css.line}>
        <TrueSheetAutoFocusTextInput
          {...submitOnEnter}
          autoFocus
          className={css.field}
          aria-label={placeHolder || navTitle}
          placeholder={placeHolder}
          value={text}
          onChange={(event) => setTyped(event.target.value)}
          maxLength={maxLength}
          // Not disabled: that would close the keyboard.
          readOnly={isBusy}
          enterKeyHint="done"
          autoComplete="off"
          autoCorrect="off"
        />
        <button
          type="button"
          className={css.send}
          aria-label="发送"
          disabled={isBusy}
          // A press that takes the focus would close the keyboard, also when the text is refused.
          onMouseDown={(event) => event.preventDefault()}
          onClick={() => void submit()}
        >
          <IconFont name="icon_send" size={22} />
        </button>
      </div>
    </div>
  );
}
