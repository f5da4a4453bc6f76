// A column in the middle of a pane, no wider than text can be read in.
import type { CSSProperties, ReactNode } from 'react';
import { READABLE_MAX_WIDTH } from './layoutWidths.ts';
import { StaticPaneSizeProvider, usePaneSize } from './PaneSizeProvider.tsx';

interface ReadableWidthProps {
  /** Layout pixels. */
  maxWidth?: number;
  style?: CSSProperties;
  children: ReactNode;
}

export function ReadableWidth({ maxWidth = READABLE_MAX_WIDTH, style, children }: ReadableWidthProps) {
  const pane = usePaneSize();
  const width = Math.min(pane.width, maxWidth);
  return (
    <div style={{ width, margin: '0 auto', ...style }}>
      <StaticPaneSizeProvider width={width} height={pane.height}>
        {children}
      </StaticPaneSizeProvider>
    </div>
  );
}
