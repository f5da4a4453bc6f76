// Shows the one-line entry sheet. It is mounted once, after the list picker, over which it can open.
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { useSubmitOnEnter } from '#platform/screen/window/useSubmitOnEnter.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { CommonTrueSheet } from './CommonTrueSheet.tsx';
import css from './EasyTaskListModalHost.module.css';
import { easyTaskListModalStore } from './easyTaskListModalStore.ts';
import { TrueSheetAutoFocusTextInput } from './TrueSheetAutoFocusTextInput.tsx';

export const EasyTaskListModalHost = observer(function EasyTaskListModalHost() {
  const { request, showing } = easyTaskListModalStore;
  return (
    <CommonTrueSheet ref={easyTaskListModalStore.attach} label={request?.navTitle}>
      {request && (
        <CreateEasyTaskListModal
          key={showing}
          {...request}
          onEditText={(text) => easyTaskListModalStore.submit(text)}
        />
      )}
    </CommonTrueSheet>
  );
});

export interface CreateEasyTaskListModalProps {
  navTitle: string;
  /** What the field shows until the user types. */
  title: string;
  placeHolder: string;
  maxLength: number;
  onEditText: (text: string) => Promise<void>;
  /** What a screen reader and a test call the button. */
  sendLabel?: string;
  sendTestID?: string;
}

/** A heading, the field and the button that sends it. */
export function CreateEasyTaskListModal({
  navTitle,
  title,
  placeHolder,
  maxLength,
  onEditText,
  sendLabel = '发送',
  sendTestID,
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
          aria-label={sendLabel}
          data-testid={sendTestID}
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
