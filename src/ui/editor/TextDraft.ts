// What somebody is writing into a field. Until they leave it, it shows their words alone: nothing moves under the caret or tears a
// half-composed word apart. What others add to a long text meanwhile is saved beside them.
import { mergeTexts } from '#core/records/mergeTexts.ts';
import { listeners } from '#platform/listeners.ts';

export interface WrittenRecord {
  /** What it says; null: there is none. */
  readonly stored: string | null;
  /** Only called for a text that the user has changed. False keeps it in the field. */
  readonly save: (text: string) => boolean;
  /** Milliseconds after the last key, for long texts that must not wait until the field is left. */
  readonly saveAfter?: number;
}

interface Typed {
  readonly text: string;
  /** What the field said when the user began, or what was saved since. */
  readonly start: string;
  readonly isLeft: boolean;
}

export class TextDraft {
  private typed: Typed | null = null;
  private timer: ReturnType<typeof setTimeout> | undefined;
  private readonly changes = listeners<Typed | null>();
  private readonly findRecord: () => WrittenRecord;

  constructor(findRecord: () => WrittenRecord) {
    this.findRecord = findRecord;
  }

  readonly subscribe = this.changes.subscribe;
  readonly current = (): Typed | null => this.typed;

  /** For the field. */
  get text(): string {
    return this.textFor(this.findRecord().stored);
  }

  /** The same, when the record says this. */
  textFor(stored: string | null): string {
    const { typed } = this;
    const isShown = typed && (!typed.isLeft || isSame(typed.text, stored));
    return isShown ? typed.text : (stored ?? '');
  }

  /** Something waits to be saved. */
  get isPending(): boolean {
    return this.typed !== null && this.typed.text !== this.typed.start;
  }

  change(text: string): void {
    const { typed, text: shown } = this;
    const { stored, saveAfter } = this.findRecord();
    // The record may have got these very words in another way.
    const isKnown = !typed || isSame(shown, stored);
    this.keep({ text, start: isKnown ? shown : typed.start, isLeft: false });
    clearTimeout(this.timer);
    if (saveAfter !== undefined) this.timer = setTimeout(() => this.save(), saveAfter);
  }

  /** False when that failed: the text still waits. */
  save(): boolean {
    clearTimeout(this.timer);
    const { typed } = this;
    if (!typed || !this.isPending) return true;
    const { stored, save, saveAfter } = this.findRecord();
    const isLong = saveAfter !== undefined;
    if (!save(isLong && stored !== null ? joinWords(typed, stored) : typed.text)) return false;
    this.keep({ ...typed, start: typed.text });
    return true;
  }

  /** The same, and the field follows the record again. */
  leave(): boolean {
    if (!this.save()) return false;
    const { typed } = this;
    // Blanks alone would hide the placeholder.
    if (typed) this.keep(typed.text.trim() === '' ? null : { ...typed, isLeft: true });
    return true;
  }

  private keep(typed: Typed | null): void {
    this.typed = typed;
    this.changes.notify(typed);
  }
}

/** Records drop the blanks around a text, fields keep them. */
const isSame = (text: string, stored: string | null): boolean => text.trim() === (stored ?? '').trim();

function joinWords({ text, start }: Typed, stored: string): string {
  const words = text.trim();
  return text.replace(words, () => mergeTexts(start.trim(), stored.trim(), words));
}
