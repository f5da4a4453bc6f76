// The text of a record while the user changes it: saved when they leave the field, whichever way they do.
import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { mergeTexts } from '#core/records/mergeTexts.ts';
import { device } from '#platform/device/device.ts';

interface Draft {
  readonly text: string;
  /** What the record said when the user began to write, or what was saved since. */
  readonly saved: string;
}

interface TextDraftOptions {
  /** What the record says. */
  stored: string;
  /** Only called for a text that the user has changed. False keeps it in the field. */
  save: (text: string) => boolean;
  /** The field makes new records: it is empty after each. */
  isEntry?: boolean;
  /**
   * Milliseconds after the last key, for long texts that must not wait until the field is left. What another device adds to one
   * meanwhile is saved beside it, and shows when the field is left.
   */
  saveAfter?: number;
}

interface TextDraft {
  /** For the field. */
  text: string;
  change: (text: string) => void;
  /** When the field is left. */
  leave: () => void;
}

export function useTextDraft({ stored, save, isEntry = false, saveAfter }: TextDraftOptions): TextDraft {
  const [draft, setDraft] = useState<Draft | null>(null);
  // What was typed last, also when the field goes before it could be drawn.
  const latest = useRef<Draft>(null);
  const keep = (next: Draft | null) => {
    latest.current = next;
    setDraft(next);
  };

  const isLong = saveAfter !== undefined;
  /** Records may keep their texts without the blanks around them. */
  const write = ({ text, saved }: Draft) => {
    const before = saved.trim();
    return save(isLong && before !== stored.trim() ? mergeTexts(before, stored, text) : text);
  };

  const leave = () => {
    const left = latest.current;
    if (left && (left.text === left.saved || write(left))) keep(null);
  };
  const pause = () => {
    const left = latest.current;
    if (!left || left.text === left.saved || !write(left)) return;
    keep(isEntry ? null : { text: left.text, saved: left.text });
  };

  const onGone = useEffectEvent(leave);
  const onPause = useEffectEvent(pause);
  // In the layout phase the database of an account that has just been left is still open.
  useLayoutEffect(() => () => onGone(), []);
  useEffect(() => {
    if (!draft || saveAfter === undefined) return undefined;
    const timer = setTimeout(() => onPause(), saveAfter);
    return () => clearTimeout(timer);
  }, [draft, saveAfter]);
  /** A key may have come since it was drawn. */
  const onStored = useEffectEvent((drawn: Draft) => {
    if (latest.current === drawn) keep(null);
  });
  useEffect(() => {
    // Saved as it was typed: the field follows the record again.
    if (!isLong && draft && draft.text === draft.saved && draft.text === stored) onStored(draft);
  }, [isLong, draft, stored]);
  // The system may end an app that nobody sees without a word.
  useEffect(
    () =>
      device.appState.subscribe((state) => {
        if (state !== 'active') onPause();
      }),
    [],
  );

  return {
    text: draft?.text ?? stored,
    change: (text) => keep({ text, saved: latest.current?.saved ?? stored }),
    leave,
  };
}
