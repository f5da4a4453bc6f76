// What the pages for single tests are made of: cards in a column, and the buttons in them.
import type { ReactNode } from 'react';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import css from './TestCard.module.css';

/** It scrolls under the bottom edge of the screen: the page keeps none free. */
export function TestCards({ children }: { children: ReactNode }) {
  const bottom = useSafeAreaStore((insets) => insets.bottom);
  return (
    <div className={`scroller ${css.column}`} style={{ paddingBottom: bottom + 50 }}>
      {children}
    </div>
  );
}

interface TestCardProps {
  title: string;
  /** At the right of the title. */
  side?: ReactNode;
  children?: ReactNode;
}

export const TestCard = ({ title, side, children }: TestCardProps) => (
  <section className={css.card} aria-label={title}>
    <header className={css.header}>
      <h2>{title}</h2>
      {side}
    </header>
    {children}
  </section>
);

/** As many beside each other as fit. */
export const TestButtons = ({ children }: { children: ReactNode }) => (
  <div className={css.buttons}>{children}</div>
);

interface TestButtonProps {
  title: string;
  /** A quiet one unless given. */
  color?: 'main' | 'green' | 'red' | 'orange';
  disabled?: boolean;
  /** It can't be pressed either, but keeps its colour. */
  busy?: boolean;
  onPress: () => void;
}

export const TestButton = ({ title, color, disabled, busy = false, onPress }: TestButtonProps) => (
  <PressableOpacity
    className={css.button}
    data-color={color}
    data-busy={busy}
    disabled={disabled || busy}
    style={{ opacity: busy ? 0.6 : 1 }}
    onPress={onPress}
  >
    {title}
  </PressableOpacity>
);
