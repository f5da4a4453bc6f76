// The system's share sheet, where the browser can open it with a picture.
import type { Sharing } from '#platform/device/device.ts';
import { readLocalFile } from '#platform/device/localFile.ts';

const asFile = (content: BlobPart) => new File([content], 'Kestova.png', { type: 'image/png' });

/** Desktop browsers often have none, and insecure addresses never. */
export function browserSharing(): Sharing | null {
  if (!('canShare' in navigator) || !navigator.canShare({ files: [asFile('')] })) return null;
  return {
    async sharePicture(picture, title) {
      await navigator.share({ files: [asFile(await readLocalFile(picture))], title });
    },
  };
}
