// The title of a list where it can be changed on the spot.
import { useRef, useState } from 'react';
import { TASK_LIST_TITLE_MAX_LENGTH } from '#core/schema/TaskCategory.ts';
import { useSubmitOnEnter } from '#platform/screen/window/useSubmitOnEnter.ts';
import { tellWhenFull } from '#ui/editor/tellWhenFull.ts';
import { useTextDraft } from '#ui/editor/useTextDraft.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { refuseEmpty } from '#ui/overlays/showToast.ts';
import css from './ListTitleField.module.css';

interface ListTitleFieldProps {
  title: string;
  /** False keeps the text in the field. */
  onEditText: (title: string) => boolean;
}

export function ListTitleField({ title, onEditText }: ListTitleFieldProps) {
  const field = useRef<HTMLInputElement>(null);
  const [isFocused, setIsFocused] = useState(false);
  const { text, change, leave } = useTextDraft({
    stored: title,
    // Who leaves the field without a name in it has thought better of it.
    save: (typed) => typed.trim() === '' || onEditText(typed),
  });
  const submit = () => {
    if (!refuseEmpty(text)) field.current?.blur();
  };
  const submitOnEnter = useSubmitOnEnter(submit);
  return (
    <div className={css.row}>
      <input
        {...submitOnEnter}
        {...tellWhenFull}
        ref={field}
        className={css.field}
        aria-label="清单名称"
        placeholder="请输入清单名称"
        value={text}
        onChange={(event) => change(event.target.value)}
        onFocus={() => setIsFocused(true)}
        onBlur={() => {
          setIsFocused(false);
          leave();
        }}
        maxLength={TASK_LIST_TITLE_MAX_LENGTH}
        enterKeyHint="done"
        autoComplete="off"
        autoCorrect="off"
      />
      <button
        type="button"
        className={`flush ${css.button}`}
        data-sends={isFocused}
        aria-label={isFocused ? '发送' : '修改名称'}
        // A press that took the focus would make another button of this one.
        onMouseDown={(event) => event.preventDefault()}
        onClick={() => (isFocused ? submit() : field.current?.focus())}
      >
        <IconFont name={isFocused ? 'icon_send' : 'icon_edit_noborder'} size={isFocused ? 22 : 20} />
      </button>
    </div>
  );
}
