/*
 * Fills a simulated disk of 20 million bytes with photos and checks that a text can still be saved
 * afterwards. The limit sits in wrappers around the memory device's file calls, so the real code
 * for keeping and reserving runs against it.
 */
import { expect, test } from 'vitest';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { PendingPictures } from './PendingPictures.ts';
import { roomForTexts } from './RoomForTexts.ts';
import { UploadType } from './UploadType.ts';

test('photos that wait for a network leave room for texts', async () => {
  const memory = createMemoryDevice();
  device.fill(memory);
  const { files } = memory;
  const sizes = new Map<string, number>();
  // Bound before the replacements below, which would otherwise call themselves.
  const [write, remove] = [files.writeBlob.bind(files), files.remove.bind(files)];
  files.writeBlob = async (path, content) => {
    const used = [...sizes.values()].reduce((sum, size) => sum + size, content.size);
    if (used > 20_000_000) throw new Error('full');
    sizes.set(path, content.size);
    await write(path, content);
  };
  files.remove = async (path) => {
    sizes.delete(path);
    await remove(path);
  };
  const pending = new PendingPictures('65f1a2b3c4d5e6f708192a3b');
  const photo = new Blob([new Uint8Array(1_000_000)]);
  const keepPhoto = (number: number) =>
    pending.keep(
      { type: UploadType.task, oid: newObjectId(), imgName: `1_${number}.jpg`, isDrawn: false },
      photo,
    );
  // The reserve takes 5 of the 20 million bytes, so 15 photos fit and the other 15 reject.
  const results = await Promise.allSettled(Array.from({ length: 30 }, (_, number) => keepPhoto(number)));
  expect(results.filter(({ status }) => status === 'fulfilled')).toHaveLength(15);

  const save = () => files.writeBlob('/documents/texts', new Blob([new Uint8Array(3_000_000)]));
  // The first try finds the disk full; without the reserve, 15 + 3 = 18 million fit. The next
  // photo must reserve 5 again, and 23 is too much.
  await roomForTexts.makeFor(save);
  expect(await pending.list()).toHaveLength(15);
  // What is free now is theirs.
  await expect(keepPhoto(30)).rejects.toThrow('full');
});
