// Photos through the browser's file chooser. It has no album: a saved picture is downloaded.
import type { Photos } from '#platform/device/device.ts';
import { readLocalFile } from '#platform/device/localFile.ts';

/** Addresses that are made at a stretch. */
const AT_ONCE = 8;
/** Milliseconds after which every browser has taken up a download. */
const DOWNLOAD_START = 60_000;

/** Of the file's name. */
const endingOf = ({ type }: Blob) => /^image\/(?!jpeg)(\w+)/.exec(type)?.[1] ?? 'jpg';

export const browserPhotos: Photos = {
  async choose(limit) {
    const chooser = document.createElement('input');
    chooser.type = 'file';
    chooser.accept = 'image/*';
    chooser.multiple = limit > 1;
    chooser.hidden = true;
    // Some browsers forget a chooser that stands nowhere.
    document.body.append(chooser);
    try {
      await new Promise((resolve) => {
        chooser.addEventListener('change', resolve);
        chooser.addEventListener('cancel', resolve);
        // Unlike a click, it throws when the last touch is too long ago, and nobody waits for ever.
        chooser.showPicker();
      });
      const addresses: string[] = [];
      for (const photo of chooser.files!) {
        addresses.push(URL.createObjectURL(photo));
        // Each waits for the browser, and a touch must not wait for thirty of them.
        if (addresses.length % AT_ONCE === 0) await new Promise((resolve) => setTimeout(resolve));
      }
      return addresses;
    } finally {
      chooser.remove();
    }
  },
  hasAlbum: false,
  async save(picture, album) {
    const content = await readLocalFile(picture);
    // Copied into memory: the file may be gone before the browser reads it.
    const address = URL.createObjectURL(new Blob([await content.arrayBuffer()], { type: content.type }));
    const link = document.createElement('a');
    link.href = address;
    link.download = `${album}_${Date.now()}.${endingOf(content)}`;
    link.click();
    setTimeout(() => URL.revokeObjectURL(address), DOWNLOAD_START);
  },
};
