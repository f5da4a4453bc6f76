// Pictures that leave the app: for the user's photos, and for other apps.
import type { Photos, Sharing } from '#platform/device/device.ts';
import type { Files } from '#platform/device/Files.ts';
import { readLocalFile } from '#platform/device/localFile.ts';
import { addressOf } from './phoneFiles.ts';
import { nextPhoneEvent } from './systemBridge.ts';

export interface PicturesBridge {
  mayFillAlbum(): boolean;
  /** "permission" follows. */
  askForAlbum(): void;
  /** "return" follows. */
  share(path: string, title: string): void;
  /** Whether the user chose an app for the last one. */
  isShared(): boolean;
  /** After a refusal: whether only the system's settings can allow the camera now. */
  isCameraBlocked(): boolean;
}

/** The phone takes pictures from the app's files. One that is none of them lies there until the next. */
async function keep(files: Files, picture: string): Promise<string[]> {
  let path = picture;
  if (!picture.startsWith('/')) {
    path = `${files.cachesFolder}/outgoing`;
    await files.writeBlob(path, await readLocalFile(picture));
  }
  return path.slice(1).split('/');
}

export const androidAlbum = (bridge: PicturesBridge, files: Files): Pick<Photos, 'hasAlbum' | 'save'> => ({
  hasAlbum: true,
  async save(picture, album) {
    const parts = await keep(files, picture);
    if (!bridge.mayFillAlbum()) await nextPhoneEvent('permission', () => bridge.askForAlbum());
    const answer = await fetch(`${addressOf(parts)}?album=${encodeURIComponent(album)}`);
    if (!answer.ok) throw new Error('The phone puts no picture into the album');
  },
});

export const androidSharing = (bridge: PicturesBridge, files: Files): Sharing => ({
  async sharePicture(picture, title) {
    const parts = await keep(files, picture);
    await nextPhoneEvent('return', () => bridge.share(parts.join('/'), title));
    if (!bridge.isShared()) throw new Error('The user chose no app');
  },
});
