// The review in a language model's answer, cut to what the card and the poster have room for.
import * as v from 'valibot';
import { shorten } from '#core/texts.ts';

const text = (length: number) =>
  v.pipe(
    v.string(),
    v.transform((given) => shorten(given.trim(), length)),
  );
const optionalText = (length: number) => v.fallback(text(length), '');

const MOST_HIGHLIGHTS = 5;

const review = v.object({
  opening: optionalText(60),
  body: v.pipe(text(600), v.nonEmpty()),
  closing: optionalText(80),
  highlights: v.pipe(
    v.fallback(v.array(optionalText(60)), []),
    v.transform((lines) => lines.filter(Boolean).slice(0, MOST_HIGHLIGHTS)),
  ),
  mood: optionalText(12),
});
export type Review = v.InferOutput<typeof review>;

const FLAT_OBJECT = /\{[^{}]*\}/g;

/**
 * null when there is none. Before it, a model may think aloud, with drafts; around it there may be a code fence. So the last
 * object counts, or with braces in its texts the one from the first brace to the last.
 */
export function readReview(answer: string): Review | null {
  const objects = answer.match(FLAT_OBJECT) ?? [];
  const widest = answer.slice(answer.indexOf('{'), answer.lastIndexOf('}') + 1);
  for (const object of [...objects.toReversed(), widest]) {
    const read = v.safeParse(review, parse(object));
    if (read.success) return read.output;
  }
  return null;
}

function parse(json: string): unknown {
  try {
    return JSON.parse(json);
  } catch {
    return null;
  }
}
