// What the browser's camera sees: a film in a file, which a test writes before it opens the camera.
import { writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { encodeQR } from 'qr';

const WIDTH = 640;
const HEIGHT = 480;

export const cameraFilm = join(tmpdir(), `kestova-camera-${process.pid}.y4m`);

/** For the browser's start. */
export const cameraOptions = [
  '--use-fake-device-for-media-stream',
  `--use-file-for-fake-video-capture=${cameraFilm}`,
];

/** One grey frame with the code in its middle. */
export function filmCode(text: string): void {
  const code = encodeQR(text, 'raw', { border: 4 });
  const scale = Math.floor(HEIGHT / code.length);
  const left = Math.floor((WIDTH - code.length * scale) / 2);
  const luma = Buffer.alloc(WIDTH * HEIGHT, 160);
  for (let y = 0; y < code.length * scale; y += 1) {
    for (let x = 0; x < code.length * scale; x += 1) {
      const isDark = code[Math.floor(y / scale)]![Math.floor(x / scale)];
      luma[y * WIDTH + left + x] = isDark ? 20 : 230;
    }
  }
  const chroma = Buffer.alloc((WIDTH * HEIGHT) / 2, 128);
  const header = `YUV4MPEG2 W${WIDTH} H${HEIGHT} F10:1 C420\n`;
  writeFileSync(cameraFilm, Buffer.concat([Buffer.from(header), Buffer.from('FRAME\n'), luma, chroma]));
}
