// A box with a linear gradient behind its content.
import { useId, type ComponentProps } from 'react';
import css from './backdrops.module.css';

/** Fractions of the box, 0 to 1. */
interface GradientPoint {
  x: number;
  y: number;
}

interface LinearGradientBgProps extends ComponentProps<'div'> {
  colors: readonly string[];
  /** Where each colour stands, 0 to 1; evenly spread without them. */
  locations?: readonly number[];
  /** Without start and end the gradient runs from top to bottom. */
  start?: GradientPoint;
  end?: GradientPoint;
}

export function LinearGradientBg({
  colors,
  locations,
  start = { x: 0, y: 0 },
  end = { x: 0, y: 1 },
  className = '',
  children,
  ...rest
}: LinearGradientBgProps) {
  const id = useId();
  return (
    <div className={`${css.gradientBox} ${className}`} {...rest}>
      <svg className={`${css.fill} ${css.gradient}`} aria-hidden>
        <linearGradient id={id} x1={start.x} y1={start.y} x2={end.x} y2={end.y}>
          {colors.map((color, index) => (
            <stop
              key={index}
              offset={locations?.[index] ?? index / Math.max(1, colors.length - 1)}
              style={{ stopColor: color }}
            />
          ))}
        </linearGradient>
        <rect width="100%" height="100%" fill={`url(#${id})`} />
      </svg>
      {children}
    </div>
  );
}
