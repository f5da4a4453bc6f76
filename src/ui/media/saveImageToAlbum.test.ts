/*
 * Runs `saveImageToAlbum` on a device in memory whose `save` only records its calls, and checks
 * file names, contents, refusals and the emptied caches.
 */
import { expect, test } from 'vitest';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { saveImageToAlbum } from './saveImageToAlbum.ts';

test('a picture from elsewhere passes through the caches, and nothing stays there', async () => {
  const memory = createMemoryDevice();
  const saved: string[] = [];
  device.fill({
    ...memory,
    photos: {
      ...memory.photos,
      // Reads the file during the save, since it is removed from the caches afterwards.
      async save(picture, album) {
        // The first digits are the time in the file name, which differs with each run.
        saved.push(`${album} ${picture.replace(/\d+/, '…')} ${await memory.files.readText(picture)}`);
      },
    },
  });
  const { downloads, cachesFolder } = memory.files;
  // `GIF8` passes as the start of a picture; the extension comes from the address without its
  // query, and `JPEG` becomes `jpg`.
  downloads.set('https://a.b/1.JPEG?size=3', { statusCode: 200, text: 'GIF8 sea' });
  downloads.set('https://a.b/2.webp#top', { statusCode: 200, text: 'GIF8 sky' });
  downloads.set('https://a.b/3', { statusCode: 404, text: '' });
  // The status is fine, so only the first bytes give the page away.
  downloads.set('https://a.b/4.jpg', { statusCode: 200, text: '<title>Maintenance</title>' });

  await saveImageToAlbum('https://a.b/1.JPEG?size=3');
  await saveImageToAlbum('https://a.b/2.webp#top');
  await expect(saveImageToAlbum('https://a.b/3')).rejects.toThrow('下载失败');
  await expect(saveImageToAlbum('https://a.b/4.jpg')).rejects.toThrow('不是图片');
  await expect(saveImageToAlbum('')).rejects.toThrow('图片地址为空');
  expect(saved).toEqual([
    'Kestova /caches/album_save_….jpg GIF8 sea',
    'Kestova /caches/album_save_….webp GIF8 sky',
  ]);
  expect(await memory.files.list(cachesFolder)).toEqual([]);
});
