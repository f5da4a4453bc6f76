// What several places share of the sky: its lights, stars, thin clouds, and haze above the ground.
import { type Color, type Ramp, smooth } from './colors.ts';
import { random, rough } from './noise.ts';
import type { Painting } from './Painting.ts';

interface Light {
  x: number;
  y: number;
  /** Units. */
  radius: number;
  color: Color;
  glow: Color;
  /** How far the glow reaches, in units, and how strong it is at the light itself. */
  reach: number;
  strength: number;
}

export function paintSky(p: Painting, colors: Ramp, horizon: number): void {
  p.paint((x, y, ink) => {
    // No sky is ruled with a line
    const drift = 0.025 * rough(x / 420 + 3, y / 160, 2);
    ink.from(colors, y / horizon + drift);
    return 1;
  });
}

/** Sun or moon, its edge as soft as the air. */
export function paintLight(p: Painting, { x, y, radius, color, glow, reach, strength }: Light): void {
  p.paint((px, py, ink) => {
    const distance = Math.hypot(px - x, py - y);
    ink.set(glow);
    // Fast at first, then slowly, as light fades in mist
    const share = Math.max(0, 1 - distance / reach);
    return strength * share ** 2.6;
  });
  const soft = p.by(2.4, 5);
  p.paint(
    (px, py, ink) => {
      const distance = Math.hypot(px - x, py - y);
      ink.set(color);
      // The moon has its seas
      if (p.night)
        ink.lift(-0.075 * smooth(0, 0.5, rough((px - x) / radius + 4.6, (py - y) / radius + 1.3, 3)));
      return smooth(radius + soft, radius - soft, distance);
    },
    y - radius - 4,
    y + radius + 4,
  );
}

/** Long thin clouds that the wind has combed. */
export function paintVeils(p: Painting, color: Color, strength: number, top: number, bottom: number): void {
  p.paint(
    (x, y, ink) => {
      const bend = 40 * rough(x / 380 + 9, 4, 2);
      const streak = rough(x / 330 + 0.4 * rough(x / 90, y / 30, 2), (y + bend) / 34, 4);
      ink.set(color);
      const middle = (y - top) / (bottom - top);
      return strength * smooth(0.02, 0.5, streak) * smooth(0, 0.35, middle) * smooth(1, 0.6, middle);
    },
    top,
    bottom,
  );
}

export async function paintStars(p: Painting, count: number, bottom: number, seed: number): Promise<void> {
  if (!p.night) return;
  const next = random(seed);
  let stars = '';
  for (let star = 0; star < count; star++) {
    const [x, y] = [next() * p.width, next() ** 1.5 * bottom];
    const radius = 0.4 + 0.9 * next() ** 5;
    const opacity = (0.12 + 0.6 * next() ** 2) * smooth(bottom, bottom * 0.6, y);
    stars += `<circle cx="${x.toFixed(1)}" cy="${y.toFixed(1)}" r="${radius.toFixed(2)}" opacity="${opacity.toFixed(2)}"/>`;
  }
  await p.draw(`<g fill="#f4f1ff">${stars}</g>`);
}
