// A text of many lines on a card.
import type { ComponentProps } from 'react';
import { GrowingField } from './GrowingField.tsx';
import css from './NoteEditor.module.css';

interface NoteEditorProps extends Omit<
  ComponentProps<'textarea'>,
  'ref' | 'value' | 'onChange' | 'className' | 'style'
> {
  value: string;
  onChangeContent: (text: string) => void;
  /** Of the text, its height above all. */
  fieldClass?: string;
}

export const NoteEditor = ({
  placeholder = '开始记录你的一周吧',
  onChangeContent,
  fieldClass = '',
  ...field
}: NoteEditorProps) => (
  <div className={css.card}>
    <GrowingField
      aria-label={placeholder}
      placeholder={placeholder}
      autoCorrect="off"
      {...field}
      className={`${css.input} ${fieldClass}`}
      onChange={(event) => onChangeContent(event.target.value)}
    />
  </div>
);
