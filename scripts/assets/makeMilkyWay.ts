// Draws src/diary/memories/milkyWay.webp, the veil of light behind the stars of the memory screen:
// `node scripts/assets/makeMilkyWay.ts`.
import { join } from 'node:path';
import sharp from 'sharp';

const target = join(import.meta.dirname, '../../src/diary/memories/milkyWay.webp');

/** A band of dust, torn by noise as clouds are. */
const drawing = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 390 420" width="780" height="840">
  <radialGradient id="dust">
    <stop stop-color="#8fa2e6" stop-opacity="0.46"/>
    <stop offset="0.45" stop-color="#6f74c4" stop-opacity="0.12"/>
    <stop offset="1" stop-color="#4a4f9c" stop-opacity="0"/>
  </radialGradient>
  <filter id="torn" x="-10%" y="-10%" width="120%" height="120%">
    <feTurbulence type="fractalNoise" baseFrequency="0.007 0.016" numOctaves="4" seed="4"/>
    <feColorMatrix values="0 0 0 0 0  0 0 0 0 0  0 0 0 0 0  2.6 0 0 0 -0.62"/>
    <feComposite in="SourceGraphic" operator="in"/>
    <feGaussianBlur stdDeviation="3"/>
  </filter>
  <g transform="rotate(-40 250 90)" filter="url(#torn)">
    <ellipse cx="250" cy="90" rx="460" ry="130" fill="url(#dust)"/>
    <ellipse cx="270" cy="84" rx="250" ry="40" fill="url(#dust)"/>
  </g>
</svg>`;

// On black, which adds nothing to the sky. It is blurred anyway: few pixels are enough.
const { size } = await sharp(Buffer.from(drawing))
  .flatten({ background: '#000' })
  .resize(520)
  .webp({ quality: 95 })
  .toFile(target);
console.log(`${target}: ${size} bytes`);
