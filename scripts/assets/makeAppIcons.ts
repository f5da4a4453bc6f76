// Draws the icons of the installed app from the one picture that there is. Run it after a change of that picture.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import sharp from 'sharp';

const root = join(import.meta.dirname, '../..');
const picture = readFileSync(join(root, 'src/ui/overlays/appIcon.svg'));

/** Systems cut their own shape out of a filled icon; the other one is round by itself. */
const icons = [
  { name: 'app-192.png', size: 192 },
  { name: 'app-512.png', size: 512 },
  { name: 'filled-180.png', size: 180, background: '#fa4778' },
  { name: 'filled-512.png', size: 512, background: '#fa4778' },
];

for (const { name, size, background } of icons) {
  // Sharp at every size: the vector picture is drawn at that size, not enlarged.
  const drawn = sharp(picture, { density: (72 * size) / 120 }).resize(size, size);
  const icon = background ? drawn.flatten({ background }) : drawn;
  await icon.png({ palette: true }).toFile(join(root, 'public/icons', name));
}
