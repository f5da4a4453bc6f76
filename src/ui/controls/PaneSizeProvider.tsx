// The size of the pane in which a component is drawn: the window, or a part of it where several stand side by side.
import { createContext, useContext, useMemo, useRef, type ComponentProps, type ReactNode } from 'react';
import { useElementSize } from '#platform/screen/window/measureInWindow.ts';
import { useWindowSize, type Size } from '#platform/screen/window/viewport.ts';
import css from './PaneSizeProvider.module.css';

/** null outside every pane: there the window counts. */
const PaneSizeContext = createContext<Size | null>(null);

export function usePaneSize(): Size {
  const window = useWindowSize();
  return useContext(PaneSizeContext) ?? window;
}

interface PaneSizeProviderProps extends ComponentProps<'div'> {
  /** Holds until the pane has been measured. */
  initialWidth?: number;
}

/** A pane that tells what is drawn in it how large it is. */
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
