// A text of many lines on a card.
import { type ComponentProps, useState } from 'react';
import { GrowingField } from './GrowingField.tsx';
import css from './NoteEditor.module.css';

interface NoteEditorProps extends Omit<
  ComponentProps<'textarea'>,
  'ref' | 'value' | 'onChange' | 'className' | 'style'
> {
  /** Shown whenever it changes, except while the user is in the middle of writing. */
  value?: string;
  onChangeContent?: (text: string) => void;
  /** Of the text, its height above all. */
  fieldClass?: string;
}

export function NoteEditor({
  value = '',
  placeholder = '开始记录你的一周吧',
  onChangeContent,
  fieldClass = '',
  onFocus,
  onBlur,
  ...field
}: NoteEditorProps) {
  const [isFocused, setIsFocused] = useState(false);
  // A value that came in the middle of a Chinese word would tear it apart.
  const [isComposing, setIsComposing] = useState(false);
  // `known` is the latest value, `start` the last one that was shown.
  const [content, setContent] = useState({ known: value, start: value, text: value });
  if (value !== content.known) {
    const isWriting = isFocused && content.text !== content.start && content.text !== value;
    setContent(
      isWriting || isComposing ? { ...content, known: value } : { known: value, start: value, text: value },
    );
  }

  const change = (text: string) => {
    setContent((before) => ({ ...before, text }));
    onChangeContent?.(text);
  };

  return (
    <div className={css.card}>
      <GrowingField
        aria-label={placeholder}
        placeholder={placeholder}
        autoCorrect="off"
        {...field}
        className={`${css.input} ${fieldClass}`}
        value={content.text}
        onChange={(event) => change(event.target.value)}
        onCompositionStart={() => {
          setIsComposing(true);
          // What the word will stand in, whatever comes meanwhile.
          onChangeContent?.(content.text);
        }}
        onCompositionEnd={() => {
          setIsComposing(false);
          if (content.text !== content.known) onChangeContent?.(content.text);
        }}
        onFocus={(event) => {
          setIsFocused(true);
          onFocus?.(event);
        }}
        onBlur={(event) => {
          setIsFocused(false);
          onBlur?.(event);
        }}
      />
    </div>
  );
}
