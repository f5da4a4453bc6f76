// A long form with a bar that rides on the keyboard.
import { useRef } from 'react';
import { KeyboardFollower, useFieldInSight } from '#platform/screen/window/KeyboardFollower.tsx';
import { useWindowSize } from '#platform/screen/window/viewport.ts';

/**
 * Puts a field 600 pixels down a form and hands the form's ref to `useFieldInSight`. The heading
 * prints the size from `useWindowSize`, so a change can be read from the page. The bar is the
 * form's sibling, not part of it.
 */
export function KeyboardPage() {
  const form = useRef<HTMLDivElement>(null);
  const { width, height } = useWindowSize();
  useFieldInSight(form);
  return (
    <div className="fill">
      <div ref={form} className="page" style={{ scrollPaddingBottom: 60 }}>
        <h1>{`${width} × ${height}`}</h1>
        <input aria-label="Low field" style={{ marginTop: 600 }} />
        <div style={{ height: 400 }} />
      </div>
      <KeyboardFollower>
        <button className="bar">Done</button>
      </KeyboardFollower>
    </div>
  );
}
