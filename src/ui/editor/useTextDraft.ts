// The text of a record while the user changes it: saved when they leave the field, whichever way they do.
import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { device } from '#platform/device/device.ts';
import { useWatched } from '#platform/screen/window/useWatched.ts';
import { TextDraft, type WrittenRecord } from './TextDraft.ts';

interface DraftInField {
  /** For the field. */
  text: string;
  change: (text: string) => void;
  /** When the field is left. */
  leave: () => void;
}

export function useTextDraft(record: WrittenRecord): DraftInField {
  const findRecord = useLatest(record);
  const [draft] = useState(() => new TextDraft(findRecord));
  useOpenDraft(draft);
  return {
    text: draft.textFor(record.stored),
    change: (text) => draft.change(text),
    leave: () => void draft.leave(),
  };
}

/** For a draft that outlives its field. */
export function useOpenDraft(draft: TextDraft): void {
  useWatched(draft);
  // In the layout phase the database of an account that has just been left is still open.
  useLayoutEffect(() => () => void draft.leave(), [draft]);
  // The system may end an app that nobody sees without a word.
  useEffect(
    () =>
      device.appState.subscribe((state) => {
        if (state !== 'active') draft.leave();
      }),
    [draft],
  );
}

function useLatest<Value>(value: Value): () => Value {
  const latest = useRef(value);
  useLayoutEffect(() => {
    latest.current = value;
  });
  return useCallback(() => latest.current, []);
}
