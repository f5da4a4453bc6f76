// Pictures of this device go by a path of its files, or by an address that holds as long as this window.
import { device } from './device.ts';

/** What an image element can show. */
export const localAddress = async (file: string): Promise<string> =>
  file.startsWith('/') ? device.files.toUrl(file) : file;

export const readLocalFile = async (file: string): Promise<Blob> =>
  file.startsWith('/') ? device.files.readBlob(file) : (await fetch(file)).blob();

export async function releaseLocalFile(file: string): Promise<void> {
  if (file.startsWith('/')) await device.files.remove(file);
  else URL.revokeObjectURL(file);
}
