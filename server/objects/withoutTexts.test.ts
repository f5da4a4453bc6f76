/*
 * Builds a PNG with two compressed texts by hand and checks what withoutTexts leaves of it. The
 * result must be no longer than the picture without them and show the same pixels, size and colour
 * profile. A file cut off within a chunk must neither throw nor keep any of that chunk.
 */
import { crc32, deflateSync } from 'node:zlib';
import sharp from 'sharp';
import { expect, test } from 'vitest';
import { withoutTexts } from './withoutTexts.ts';

/**
 * 8 bytes of signature, then the first chunk: 4 of length, 4 of name, 13 of data and 4 of
 * checksum.
 */
const IHDR_END = 33;

function chunk(name: string, data: Buffer): Buffer {
  const [length, checksum] = [Buffer.alloc(4), Buffer.alloc(4)];
  // The checksum covers name and data, the length counts the data alone.
  const named = Buffer.concat([Buffer.from(name), data]);
  length.writeUInt32BE(data.length);
  checksum.writeUInt32BE(crc32(named));
  return Buffer.concat([length, named, checksum]);
}

test('of a PNG its picture and colours are opened, and no texts that fill the memory', async () => {
  const create = { width: 9, height: 6, channels: 3, background: '#ffaa00' } as const;
  const picture = await sharp({ create }).withIccProfile('p3').png().toBuffer();
  const text = chunk('zTXt', Buffer.concat([Buffer.from('a\0\0'), deflateSync(Buffer.alloc(1_000_000))]));
  const file = Buffer.concat([picture.subarray(0, IHDR_END), text, text, picture.subarray(IHDR_END)]);
  const opened = withoutTexts(file);
  expect(opened.length).toBeLessThan(picture.length + 1);
  expect(await sharp(opened).metadata()).toMatchObject({ width: 9, height: 6, hasProfile: true });
  expect(await sharp(opened).raw().toBuffer()).toEqual(await sharp(picture).raw().toBuffer());
  // The last chunk says that it is longer than the file.
  expect(withoutTexts(file.subarray(0, IHDR_END + 20))).toEqual(picture.subarray(0, IHDR_END));
});
