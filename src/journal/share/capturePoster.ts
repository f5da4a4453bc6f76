// Makes a picture of a poster, with its photos, in full size whatever size the screen shows it in.
import { domToBlob } from 'modern-screenshot';
import { device } from '#platform/device/device.ts';

/** Pixels for each layout pixel. */
const DENSITY = 3;

/** Gives the file. The next poster takes its place. */
export async function capturePoster(poster: HTMLElement): Promise<string> {
  const picture = await domToBlob(poster, {
    type: 'image/png',
    scale: DENSITY,
    // The screen may show it smaller.
    width: poster.offsetWidth,
    height: poster.offsetHeight,
    style: { transform: 'none' },
    // Texts are in the system's own, and loading others would take seconds: a share sheet opens only soon after the touch.
    font: false,
  });
  const path = `${device.files.cachesFolder}/poster.png`;
  await device.files.writeBlob(path, picture);
  return path;
}
