// A text with every keyword in the accent colour. A long one can be cut so that its first match stays in sight.
import { type CSSProperties, memo, useLayoutEffect, useRef, useState } from 'react';
import css from './HighlightedText.module.css';
import { excerptWithMatch, highlightRuns, isSurelyInSight, partAroundMatch } from './highlight.ts';

interface HighlightedTextProps {
  text: string;
  highlightWords?: readonly string[];
  style?: CSSProperties;
  numberOfLines?: number;
  /** With `numberOfLines`: shows the lines up to the first match where it would lie below the last line. */
  smartTruncate?: boolean;
}

const NO_WORDS: readonly string[] = [];
/** Characters that no line has room for. */
const LONGEST_LINE = 200;

interface MeasuredTextProps extends Pick<HighlightedTextProps, 'text' | 'style'> {
  /** Called before anything is painted. */
  onLines: (lines: readonly string[]) => void;
}

/** Pixels. A line with a mark in it is a hair wider, and must not lose its last character to one more line. */
const SPARE = 1;

function MeasuredText({ text, style, onLines }: MeasuredTextProps) {
  const box = useRef<HTMLSpanElement>(null);
  useLayoutEffect(() => onLines(readLines(box.current!.firstChild as Text)), [onLines]);
  return (
    <span ref={box} className={css.text} style={{ ...style, paddingRight: SPARE }}>
      {text}
    </span>
  );
}

export const HighlightedText = memo(function HighlightedText({
  text,
  highlightWords = NO_WORDS,
  style,
  numberOfLines,
  smartTruncate = false,
}: HighlightedTextProps) {
  const isCut = smartTruncate && numberOfLines !== undefined;
  const limit = isCut && !isSurelyInSight(text, highlightWords, numberOfLines) ? numberOfLines : undefined;
  const subject = JSON.stringify([text, highlightWords, limit]);
  const [measured, setMeasured] = useState<{ subject: string; excerpt: string | null } | null>(null);
  if (limit !== undefined && measured?.subject !== subject) {
    const part = partAroundMatch(text, highlightWords);
    const cut = (lines: readonly string[]) =>
      setMeasured({ subject, excerpt: excerptWithMatch(lines, part, highlightWords, limit) });
    return <MeasuredText text={part} style={style} onLines={cut} />;
  }
  const excerpt = limit === undefined ? null : measured!.excerpt;
  // More would only be laid out to be cut off.
  const inSight = numberOfLines === undefined ? text : text.slice(0, numberOfLines * LONGEST_LINE);
  const clamp = excerpt === null && numberOfLines !== undefined ? { WebkitLineClamp: numberOfLines } : {};
  return (
    <span className={css.text} data-clamped={'WebkitLineClamp' in clamp} style={{ ...style, ...clamp }}>
      {excerpt !== null && '...\n'}
      {highlightRuns(excerpt ?? inSight, highlightWords).map((run, index) =>
        run.isMatch ? (
          // The runs have no other identity than their place.
          // oxlint-disable-next-line react/no-array-index-key
          <mark key={index} className={css.match} style={{ color: 'var(--main-text)' }}>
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
  // Most lines are about as long as the one before.
  let length = text.length;
  for (let start = 0; start < text.length;) {
    const guess = start + length + 2;
    const isLonger = guess < text.length && !spansLines(start, guess);
    let [low, high] = isLonger ? [guess, text.length] : [start + 1, Math.min(guess, text.length)];
    while (low < high) {
      const middle = Math.ceil((low + high) / 2);
      if (spansLines(start, middle)) high = middle - 1;
      else low = middle;
    }
    lines.push(text.slice(start, low));
    length = low - start;
    start = low;
  }
  return lines;
}
