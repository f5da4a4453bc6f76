// What crosses the night sky once. It is no part of the canvas with the stars: drawing that anew for each frame of a flight would
// be too slow, while a browser moves a small element by itself.
import css from './crossSky.module.css';

interface Flight {
  look: 'meteor' | 'star';
  /** Where its head begins, and the way that it covers. Lengths are layout pixels. */
  x: number;
  y: number;
  /** Radians below the horizontal, to the right. */
  angle: number;
  distance: number;
  /** Milliseconds. */
  duration: number;
  easing: string;
  /** On which part of its way it is fully bright, 0 to 1. */
  brightFrom: number;
  brightTo: number;
}

export function crossSky(
  sky: HTMLElement,
  { look, x, y, angle, distance, duration, easing, brightFrom, brightTo }: Flight,
): void {
  const trail = document.createElement('div');
  trail.className = css[look]!;
  sky.append(trail);
  const start = `translate(${x}px, ${y}px) rotate(${angle}rad)`;
  const flight = trail.animate(
    [
      { opacity: 0, transform: start },
      { opacity: 1, offset: brightFrom },
      { opacity: 1, offset: brightTo },
      { opacity: 0, transform: `${start} translateX(${distance}px)` },
    ],
    { duration, easing },
  );
  flight.onfinish = () => trail.remove();
}
