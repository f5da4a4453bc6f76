// Brings the plain colours to every account and the pictures of the other themes into the object storage. Each start adds what
// is new since the last one; pictures that themes no longer show stay, for devices that have an earlier version.
import { readdirSync, readFileSync } from 'node:fs';
import type { Backend } from '../Backend.ts';
import { digestOf } from '../objects/ObjectStore.ts';
import { EVERYBODY } from '../storage/placeOf.ts';
import { colorThemes, OFFICIAL_PICTURES } from './themes.ts';

const pictures = new URL('pictures/', import.meta.url);

export function publishThemes(backend: Backend): void {
  const { objects, records } = backend;
  backend.transaction(() => {
    for (const theme of colorThemes) {
      if (records.get('Theme', theme._id)?.updatedAt !== theme.updatedAt) records.put('Theme', theme);
    }
    // The name of a picture changes with its content.
    for (const name of readdirSync(pictures)) {
      const key = OFFICIAL_PICTURES + name;
      if (objects.find(key)) continue;
      const content = readFileSync(new URL(name, pictures));
      objects.put(key, EVERYBODY, { type: 'image/webp', digest: digestOf(content) }, content);
    }
  });
}
