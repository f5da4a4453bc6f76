// A device that puts pictures into the storage of a server in the same process.
import sharp from 'sharp';
import { vi } from 'vitest';
import { Logger, LogLevel } from '#core/diagnostics/Logger.ts';
import { session, toast } from '#core/ports.ts';
import { createMemoryDevice, type MemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { device } from '#platform/device/device.ts';
import { OssUtils } from '#sync/storage/OssUtils.ts';
import { UploadType } from '#sync/storage/UploadType.ts';
import type { Server } from '../createServer.ts';

/** The task that has the pictures. */
export const RECORD = 'a'.repeat(24);
/** The one that is on the device. */
export const PICTURE = '/documents/1.jpg';

const realFetch = globalThis.fetch;

/** The account is signed in there. */
export async function preparePictureDevice(
  server: Server,
  account: string,
): Promise<{ memory: MemoryDevice; toasts: unknown[] }> {
  const { tokens } = server.backend;
  const ask = (address: string, request: RequestInit = {}) => server.handle(new Request(address, request));
  const memory = createMemoryDevice();
  const toasts: unknown[] = [];
  const record = (content: unknown) => void toasts.push(content);
  Logger.level = LogLevel.NONE;
  device.fill(memory);
  toast.fill({ error: record, success: record, info: record });
  session.fill({
    getUid: () => account,
    getToken: () => tokens.issue({ account, expiresAt: Number.MAX_SAFE_INTEGER, viewing: false }),
    isCurrentUserGuest: () => false,
    tryRenewAccessToken: async () => 'refused',
    logoutUser: async () => {},
  });
  vi.stubGlobal('fetch', (address: string, request?: RequestInit) =>
    address.startsWith('blob:') ? realFetch(address) : ask(address, request),
  );
  OssUtils.init(async ({ address, headers, content, onProgress }) => {
    onProgress(content.size);
    const response = await ask(address, { method: 'PUT', headers, body: content });
    return { status: response.status, text: await response.text() };
  });
  const picture = sharp({ create: { width: 900, height: 600, channels: 3, background: '#ffaa00' } });
  await memory.files.writeBlob(PICTURE, new Blob([new Uint8Array(await picture.jpeg().toBuffer())]));
  return { memory, toasts };
}

/** Gives the address, or why there is none. */
export async function sendPicture(account: string, name: string): Promise<string> {
  const upload = await OssUtils.uploadToOssWithType(account, UploadType.task, RECORD, name, PICTURE);
  return upload.url ?? upload.failure;
}
