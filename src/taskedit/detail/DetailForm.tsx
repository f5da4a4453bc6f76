// The fields of a task's page under each other. The one that is being written in stays above the keyboard.
import { type ReactNode, useRef } from 'react';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { useAboveKeyboard, useFieldInSight } from '#platform/screen/window/KeyboardFollower.tsx';
import { ReadableWidth } from '#ui/controls/ReadableWidth.tsx';
import { VKToolBar } from '#ui/controls/VKToolBar.tsx';
import css from './DetailForm.module.css';

export function DetailForm({ children }: { children: ReactNode }) {
  const scroller = useRef<HTMLDivElement>(null);
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  useAboveKeyboard(scroller);
  useFieldInSight(scroller);
  return (
    <div className={css.room}>
      <div ref={scroller} className={`scroller ${css.form}`}>
        <ReadableWidth style={{ paddingBottom: insetBottom }}>{children}</ReadableWidth>
      </div>
      <VKToolBar />
    </div>
  );
}
