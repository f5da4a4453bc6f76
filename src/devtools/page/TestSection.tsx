// A card of the developers' page that folds up, and the chips in it.
import { type ReactNode, useId } from 'react';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import css from './TestSection.module.css';

interface TestSectionProps {
  title: string;
  subtitle: string;
  /** Of what can be pressed in it. */
  count?: number;
  open: boolean;
  danger?: boolean;
  /** The filter decides what is open, and the header does nothing. */
  filtering: boolean;
  /** The body brings its own edges. */
  flush?: boolean;
  onToggle: () => void;
  children: ReactNode;
}

export function TestSection({
  title,
  subtitle,
  count,
  open,
  danger = false,
  filtering,
  flush = false,
  onToggle,
  children,
}: TestSectionProps) {
  const heading = useId();
  return (
    <section className={css.card} data-danger={danger} aria-labelledby={heading}>
      <PressableOpacity
        className={`flush ${css.header}`}
        aria-expanded={open}
        disabled={filtering}
        onPress={onToggle}
      >
        <span className={css.texts}>
          <span id={heading} className={css.title}>
            {title}
          </span>
          <span className={css.subtitle}>{count === undefined ? subtitle : `${subtitle} · ${count} 项`}</span>
        </span>
        <span className={css.toggle}>{filtering ? '筛选中' : open ? '收起' : '展开'}</span>
      </PressableOpacity>
      {open && (
        <div className={css.body} data-flush={flush}>
          {children}
        </div>
      )}
    </section>
  );
}

interface ActionChipProps {
  label: string;
  onPress: () => void;
  danger?: boolean;
}

export const ActionChip = ({ label, onPress, danger = false }: ActionChipProps) => (
  <PressableOpacity className={css.chip} data-danger={danger} onPress={onPress}>
    {label}
  </PressableOpacity>
);

export const ActionChips = ({ children }: { children: ReactNode }) => (
  <div className={css.chips}>{children}</div>
);
