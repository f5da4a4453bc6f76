// Makes the icons that are drawn as vector pictures. All of them are drawn on 24 by 24 units.
import type { ReactNode } from 'react';

interface VectorIconProps {
  /** Layout pixels. */
  size?: number;
  color?: string;
}

const picture = ({ size = 16, color = '#999' }: VectorIconProps, shapes: ReactNode) => (
  <svg viewBox="0 0 24 24" width={size} height={size} color={color} fill="none" aria-hidden>
    {shapes}
  </svg>
);

/** A solid shape; what lies inside another shape is a hole. */
export const filledIcon = (solid: string) => (props: VectorIconProps) =>
  picture(props, <path d={solid} fill="currentColor" fillRule="evenodd" />);

export const outlineIcon =
  (lines: string, solid = '') =>
  (props: VectorIconProps) =>
    picture(
      props,
      <>
        <path
          d={lines}
          stroke="currentColor"
          strokeWidth={1.5}
          strokeLinecap="round"
          strokeLinejoin="round"
        />
        <path d={solid} fill="currentColor" />
      </>,
    );

export const circle = (x: number, y: number, r: number): string =>
  `M${x} ${y - r}a${r} ${r} 0 0 1 0 ${2 * r} ${r} ${r} 0 0 1 0 ${-2 * r}Z`;

/** From the upper left to the lower right corner, with round corners. */
export function rect(left: number, top: number, right: number, bottom: number, r = 0): string {
  const arc = (x: number, y: number) => (r === 0 ? '' : `a${r} ${r} 0 0 1 ${x} ${y}`);
  return `M${left + r} ${top}H${right - r}${arc(r, r)}V${bottom - r}${arc(-r, r)}H${left + r}${arc(-r, -r)}V${top + r}${arc(r, -r)}Z`;
}

export const FOUR_SQUARES =
  rect(3, 3, 10.5, 10.5, 2) +
  rect(13.5, 3, 21, 10.5, 2) +
  rect(3, 13.5, 10.5, 21, 2) +
  rect(13.5, 13.5, 21, 21, 2);
