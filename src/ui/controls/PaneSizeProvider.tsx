// Panes that tell what is drawn in them how large they are.
import { useMemo, useRef, type ComponentProps, type ReactNode } from 'react';
import { useElementSize } from '#platform/screen/window/measureInWindow.ts';
import type { Size } from '#platform/screen/window/viewport.ts';
import css from './PaneSizeProvider.module.css';
import { PaneSizeContext, usePaneSize } from './usePaneSize.ts';

interface PaneSizeProviderProps extends ComponentProps<'div'> {
  /** Holds until the pane has been measured. */
  initialWidth?: number;
}

export function PaneSizeProvider({ initialWidth, className = '', children, ...rest }: PaneSizeProviderProps) {
  const pane = useRef<HTMLDivElement>(null);
  const measured = useElementSize(pane);
  const outer = usePaneSize();
  const width = initialWidth ?? outer.width;
  const size = useMemo(() => measured ?? { width, height: outer.height }, [measured, width, outer.height]);
  return (
    <div {...rest} ref={pane} className={`${css.pane} ${className}`}>
      <PaneSizeContext value={size}>{children}</PaneSizeContext>
    </div>
  );
}

/** For whoever knows the size already. It adds no element. */
export function StaticPaneSizeProvider({ width, height, children }: Size & { children: ReactNode }) {
  const size = useMemo(() => ({ width, height }), [width, height]);
  return <PaneSizeContext value={size}>{children}</PaneSizeContext>;
}
