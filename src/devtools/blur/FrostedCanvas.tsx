// A drawing, and a pane of frosted glass in it that blurs what is drawn beneath.
import { type ReactNode, useId } from 'react';
import css from './FrostedCanvas.module.css';

interface Glass {
  x: number;
  y: number;
  width: number;
  height: number;
  radius: number;
  /** Laid over what is blurred. */
  fill: string;
}

interface FrostedCanvasProps {
  /** Layout pixels, as all of the drawing. */
  width: number;
  height: number;
  background: string;
  glass: Glass;
  blur: number;
  /** What is drawn, in the canvas's own units. */
  shapes: ReactNode;
  /** Lies over the drawing and stays sharp. */
  children: ReactNode;
}

/** The colours of the edge go on beyond it, where a wide blur reaches. */
const BLEED = 200;

export function FrostedCanvas({
  width,
  height,
  background,
  glass,
  blur,
  shapes,
  children,
}: FrostedCanvasProps) {
  const id = useId();
  const { radius, fill, ...area } = glass;
  const pane = <rect {...area} rx={radius} />;
  const drawing = (
    <>
      <rect x={-BLEED} y={-BLEED} width={width + 2 * BLEED} height={height + 2 * BLEED} fill={background} />
      {shapes}
    </>
  );
  return (
    <div className={css.box}>
      <svg width={width} height={height} aria-hidden>
        <clipPath id={`${id}pane`}>{pane}</clipPath>
        <filter id={`${id}blur`} colorInterpolationFilters="sRGB">
          <feGaussianBlur stdDeviation={blur} />
        </filter>
        {drawing}
        <g clipPath={`url(#${id}pane)`}>
          <g filter={`url(#${id}blur)`}>{drawing}</g>
          <g fill={fill}>{pane}</g>
        </g>
      </svg>
      {children}
    </div>
  );
}
