// A label over the upper right corner of a card, which must be positioned.
import type { CSSProperties, ReactNode } from 'react';
import css from './MaskView.module.css';

interface MaskViewProps {
  title?: string;
  /** Takes the title's place. */
  renderContent?: () => ReactNode;
  style?: CSSProperties;
}

export function MaskView({ title, renderContent, style }: MaskViewProps) {
  return (
    <div className={css.mask} style={style}>
      {renderContent ? renderContent() : title}
    </div>
  );
}
