// A text with every keyword in the accent colour. A long one can be cut so that its first match stays in sight.
import { type CSSProperties, memo, useLayoutEffect, useRef, useState } from 'react';
import css from './HighlightedText.module.css';
import { excerptWithMatch, highlightRuns, partAroundMatch } from './highlight.ts';

interface HighlightedTextProps {
  text: string;
  highlightWords?: readonly string[];
  style?: CSSProperties;
  highlightStyle?: CSSProperties;
  numberOfLines?: number;
  /** With `numberOfLines`: shows the lines up to the first match where it would lie below the last line. */
  smartTruncate?: boolean;
}

const NO_WORDS: readonly string[] = [];

interface MeasuredTextProps extends Pick<HighlightedTextProps, 'text' | 'style'> {
  /** Called before anything is painted. */
  onLines: (lines: readonly string[]) => void;
}

function MeasuredText({ text, style, onLines }: MeasuredTextProps) {
  const box = useRef<HTMLSpanElement>(null);
  useLayoutEffect(() => onLines(readLines(box.current!.firstChild as Text)), [onLines]);
  return (
    <span ref={box} className={css.text} style={style}>
      {text}
    </span>
  );
}

export const HighlightedText = memo(function HighlightedText({
  text,
  highlightWords = NO_WORDS,
  style,
  highlightStyle,
  numberOfLines,
  smartTruncate = false,
}: HighlightedTextProps) {
  const limit = smartTruncate && text !== '' && highlightWords.length > 0 ? numberOfLines : undefined;
  const subject = JSON.stringify([text, highlightWords, limit]);
  const [measured, setMeasured] = useState<{ subject: string; excerpt: string | null } | null>(null);
  if (limit !== undefined && measured?.subject !== subject) {
    const part = partAroundMatch(text, highlightWords);
    const cut = (lines: readonly string[]) =>
      setMeasured({ subject, excerpt: excerptWithMatch(lines, part, highlightWords, limit) });
    return <MeasuredText text={part} style={style} onLines={cut} />;
  }
  const excerpt = limit === undefined ? null : measured!.excerpt;
  const clamp = excerpt === null && numberOfLines !== undefined ? { WebkitLineClamp: numberOfLines } : {};
  return (
    <span className={css.text} data-clamped={'WebkitLineClamp' in clamp} style={{ ...style, ...clamp }}>
      {excerpt !== null && '...\n'}
      {highlightRuns(excerpt ?? text, highlightWords).map((run, index) =>
        run.isMatch ? (
          // The runs have no other identity than their place.
          // oxlint-disable-next-line react/no-array-index-key
          <mark key={index} className={css.match} style={{ ...highlightStyle, color: 'var(--main-text)' }}>
            {run.text}
          </mark>
        ) : (
          run.text
        ),
      )}
    </span>
  );
});

/** The lines into which the browser has broken a text. `node` must be laid out; otherwise its text counts as one line. */
function readLines(node: Text): string[] {
  const text = node.data;
  const range = document.createRange();
  const spansLines = (start: number, end: number) => {
    range.setStart(node, start);
    range.setEnd(node, end);
    return new Set(Array.from(range.getClientRects(), ({ top }) => top)).size > 1;
  };
  const lines: string[] = [];
  for (let start = 0; start < text.length;) {
    let [low, high] = [start + 1, text.length];
    while (low < high) {
      const middle = Math.ceil((low + high) / 2);
      if (spansLines(start, middle)) high = middle - 1;
      else low = middle;
    }
    lines.push(text.slice(start, low));
    start = low;
  }
  return lines;
}
