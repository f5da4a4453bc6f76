// Paints the landscapes of the official themes, each by day and by night and for three shapes of windows. All of them take a
// quarter of an hour; words choose some: `node scripts/assets/paintPlaces.ts clouds phone`. Run makeThemes.ts afterwards.
import { createHash } from 'node:crypto';
import { readdirSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { keepReadable } from './landscapes/keepReadable.ts';
import { Painting } from './landscapes/Painting.ts';
import { bamboo } from './landscapes/places/bamboo.ts';
import { clouds } from './landscapes/places/clouds.ts';
import { dunes } from './landscapes/places/dunes.ts';
import { fields } from './landscapes/places/fields.ts';
import { lake } from './landscapes/places/lake.ts';
import { mountains } from './landscapes/places/mountains.ts';
import { snow } from './landscapes/places/snow.ts';
import { tide } from './landscapes/places/tide.ts';
import { toWebp } from './landscapes/toWebp.ts';

const places = { mountains, tide, clouds, bamboo, dunes, fields, lake, snow };
const formats = {
  phone: { width: 1290, height: 2796 },
  tablet: { width: 1640, height: 2360 },
  wide: { width: 2560, height: 1600 },
};
const folder = join(import.meta.dirname, '../../server/themes/pictures');
const words = process.argv.slice(2);

for (const [place, paint] of Object.entries(places)) {
  for (const [format, size] of Object.entries(formats)) {
    for (const time of ['day', 'night']) {
      const name = `${place}-${time}-${format}`;
      if (!words.every((word) => name.includes(word))) continue;
      const painting = new Painting(size, time === 'night');
      await paint(painting);
      keepReadable(painting);
      const picture = await toWebp(painting);

      // Another picture has another name, so that no device shows the old one.
      for (const old of readdirSync(folder)) if (old.startsWith(`${name}.`)) rmSync(join(folder, old));
      const mark = createHash('md5').update(picture).digest('hex').slice(0, 8);
      writeFileSync(join(folder, `${name}.${mark}.webp`), picture);
      console.log(`${name}: ${Math.round(picture.length / 1000)} kB`);
    }
  }
}
