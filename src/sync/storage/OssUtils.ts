// The one door through which the app puts files into the object storage. Records keep only the address that comes back. Failures are
// given back too, unless a call says that it rejects.
import { Api } from '#core/api/Api.ts';
import { SyncLogger } from '#core/diagnostics/Logger.ts';
import { session, toast } from '#core/ports.ts';
import { BUCKET, OBJECT_STORAGE_ADDRESS } from '#core/settings.ts';
import { readLocalFile } from '#platform/device/localFile.ts';
import { listeners } from '#platform/listeners.ts';
import { toObjectId } from '#platform/objectdb/objectId.ts';
import { NetworkError } from '#sync/run/askServer.ts';
import { type SendFile, sendFile } from './sendFile.ts';
import { NoRoomError, StorageClient, TooLargeError } from './StorageClient.ts';
import { makeUnit, type UploadType } from './UploadType.ts';
import { checkUploadUsage, recordUploadUsage } from './uploadUsage.ts';

interface UploadProgress {
  /** The file on this device. */
  filepath: string;
  /** Bytes, as is `totalSize`. */
  currentSize: number;
  totalSize: number;
}

/**
 * "unreachable": the storage didn't answer, and it may work later. "noRoom": the account's pictures take all that it may have. "tooLarge":
 * the way to the storage takes smaller ones only.
 */
type UploadFailure = 'unreachable' | 'noRoom' | 'tooLarge' | 'refused';
export type Upload = { url: string; failure?: undefined } | { url?: undefined; failure: UploadFailure };

/** Of all uploads; a listener picks its own by the file. */
export const uploadProgress = listeners<UploadProgress>();

export class OssUtils {
  static #send: SendFile = sendFile;
  static #client: { userId: string; client: StorageClient } | null = null;

  /** Tests send in another way. */
  static init(send: SendFile = sendFile): void {
    OssUtils.#send = send;
    OssUtils.#client = null;
  }

  /** Empty after a failure. `localPath`: a path of the device's files, or an address that this window can read. */
  static async uploadToOss(name: string, localPath: string): Promise<string> {
    const key = `avatar/${name}`;
    return (await outcomeOf(key, () => OssUtils.baseUpload(key, localPath))).url ?? '';
  }

  static uploadToOssWithType(
    userId: string,
    type: UploadType,
    recordId: string,
    name: string,
    localPath: string,
  ): Promise<Upload> {
    const key = keyOf(userId, type, recordId, name);
    return outcomeOf(key, () => OssUtils.baseUpload(key, localPath));
  }

  /** What `uploadToOssWithType` will give. */
  static addressOf(userId: string, type: UploadType, recordId: string, name: string): string {
    return OBJECT_STORAGE_ADDRESS + keyOf(userId, type, recordId, name);
  }

  /** Empty after a failure. Doesn't count as one of the day's uploads. */
  static async uploadSyncErrorLogs(userId: string, name: string, localPath: string): Promise<string> {
    const key = `logs/sync/${userId}/${name}`;
    return (await outcomeOf(key, () => OssUtils.#upload(key, localPath))).url ?? '';
  }

  /**
   * Gives the storage a picture that it has lost; one that is there again stays. Doesn't count either. Rejects with a `NetworkError` when
   * it may work later.
   */
  static returnPicture(key: string, localPath: string): Promise<void> {
    return OssUtils.#upload(key, localPath, true);
  }

  /** Within the daily limit. Rejects when that is reached and when the upload fails. */
  static async baseUpload(key: string, localPath: string): Promise<void> {
    const userId = toObjectId(session.getUid());
    const { canUse, maxCnt, isError } = await checkUploadUsage(userId);
    if (isError) throw new Error('获取上传状态失败');
    if (!canUse) {
      const message = `已达到今日文件上传限制：${maxCnt}个`;
      toast.error({ text1: message });
      throw new Error(message);
    }
    await OssUtils.#upload(key, localPath);
    await recordUploadUsage(userId);
  }

  static async #upload(key: string, localPath: string, isOnlyForWant = false): Promise<void> {
    const client = OssUtils.#currentClient();
    const content = await readLocalFile(localPath);
    const onProgress = (currentSize: number) =>
      uploadProgress.notify({ filepath: localPath, currentSize, totalSize: content.size });
    await client.put({ bucket: BUCKET, key, content, onProgress, isOnlyForWant });
  }

  /** Credentials are the account's own. */
  static #currentClient(): StorageClient {
    const userId = toObjectId(session.getUid());
    if (OssUtils.#client?.userId !== userId) {
      const api = new Api({ account: { userId, token: session.getToken() } });
      const client = new StorageClient({ api, send: OssUtils.#send, now: Date.now });
      OssUtils.#client = { userId, client };
    }
    return OssUtils.#client.client;
  }
}

const keyOf = (userId: string, type: UploadType, recordId: string, name: string): string =>
  [makeUnit(type), userId, recordId, name].join('/');

async function outcomeOf(key: string, upload: () => Promise<void>): Promise<Upload> {
  try {
    await upload();
    return { url: OBJECT_STORAGE_ADDRESS + key };
  } catch (error) {
    SyncLogger.warn('【OSS】上传失败:', key, error);
    if (error instanceof NetworkError) return { failure: 'unreachable' };
    if (error instanceof TooLargeError) return { failure: 'tooLarge' };
    return { failure: error instanceof NoRoomError ? 'noRoom' : 'refused' };
  }
}
