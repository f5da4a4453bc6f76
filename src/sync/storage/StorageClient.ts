// Speaks to the object storage for one account, with temporary credentials that the app's server gives out.
import * as v from 'valibot';
import { type ApiResult, NETWORK_FAILURE } from '#core/api/ApiResult.ts';
import { API_PATHS } from '#core/api/apiPaths.ts';
import { loadAddress } from '#core/api/imageAddresses.ts';
import { OSS_ALIAS } from '#core/settings.ts';
import { NetworkError } from '#sync/run/askServer.ts';
import type { SendFile } from './sendFile.ts';
import { signHeaders } from './signHeaders.ts';

interface Parts {
  api: { post(path: string, params?: object): Promise<ApiResult> };
  send: SendFile;
  /** Epoch milliseconds. */
  now: () => number;
}

interface StorageFile {
  bucket: string;
  key: string;
  content: Blob;
  onProgress: (sentBytes: number) => void;
  /** The storage refuses it when it has a file of that key. */
  isOnlyForWant?: boolean;
}

const credentials = v.object({
  AccessKeyId: v.string(),
  AccessKeySecret: v.string(),
  SecurityToken: v.string(),
});
type Credentials = v.InferOutput<typeof credentials>;

const TYPES: Record<string, string> = { json: 'application/json', jpg: 'image/jpeg' };

/** The account's files take all the room that it has on the server. */
export class NoRoomError extends Error {
  override name = 'NoRoomError';
}

/** Something on the way to the storage, as a rule a proxy, lets no file of this size pass. Somebody may change that. */
export class TooLargeError extends Error {
  override name = 'TooLargeError';
}

/** Of an answer in XML. */
const readTag = (xml: string, tag: string): string =>
  new RegExp(`<${tag}>([^<]*)</${tag}>`).exec(xml)?.[1] ?? '';

export class StorageClient {
  readonly #parts: Parts;
  #credentials: Promise<Credentials> | null = null;
  /** Milliseconds by which this device's clock is behind the service's. */
  #clockOffset = 0;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  /** Credentials end after a while, and a device's clock may be wrong: each can be put right once. */
  async put(file: StorageFile): Promise<void> {
    for (let triesLeft = 3; triesLeft > 0; triesLeft -= 1) {
      const used = this.#getCredentials();
      const { status, text } = await this.#tryToPut(file, await used);
      if (status === 200) return;
      if (status === 413) throw new TooLargeError();
      const code = readTag(text, 'Code');
      if (code === 'QuotaExceeded') throw new NoRoomError();
      // Without a code, somebody else has refused it.
      if (status >= 500 || code === '') throw new NetworkError(`对象存储暂时无法使用: ${status}`);
      if (triesLeft === 1 || !this.#learnFrom(text, used)) {
        throw new Error(`对象存储拒绝上传: ${status} ${code}`);
      }
    }
  }

  async #tryToPut(
    { bucket, key, content, onProgress, isOnlyForWant }: StorageFile,
    { AccessKeyId, AccessKeySecret, SecurityToken }: Credentials,
  ): Promise<{ status: number; text: string }> {
    const headers = {
      'content-type': TYPES[key.split('.').at(-1)!] ?? 'application/octet-stream',
      'x-oss-date': new Date(this.#parts.now() + this.#clockOffset).toUTCString(),
      'x-oss-security-token': SecurityToken,
      ...(isOnlyForWant && { 'x-oss-forbid-overwrite': 'true' }),
    };
    const secrets = { accessKeyId: AccessKeyId, accessKeySecret: AccessKeySecret };
    const authorization = await signHeaders('PUT', headers, `/${bucket}/${key}`, secrets);
    return this.#parts.send({
      address: loadAddress(`https://${bucket}.${OSS_ALIAS}/${key}`),
      headers: { ...headers, authorization },
      content,
      onProgress,
    });
  }

  /** Whether another try makes sense. */
  #learnFrom(refusal: string, used: Promise<Credentials>): boolean {
    switch (readTag(refusal, 'Code')) {
      case 'InvalidAccessKeyId':
      case 'SecurityTokenExpired':
        // Another file may have asked for new ones already.
        if (this.#credentials === used) this.#credentials = null;
        return true;
      case 'RequestTimeTooSkewed':
        this.#clockOffset = Date.parse(readTag(refusal, 'ServerTime')) - this.#parts.now();
        return !Number.isNaN(this.#clockOffset);
      default:
        return false;
    }
  }

  /** Files that start together share one question. */
  #getCredentials(): Promise<Credentials> {
    this.#credentials ??= this.#askForCredentials().catch((error: unknown) => {
      this.#credentials = null;
      throw error;
    });
    return this.#credentials;
  }

  async #askForCredentials(): Promise<Credentials> {
    const { success, data, errCode, errMsg } = await this.#parts.api.post(API_PATHS.POST_AUTH_GET_STS_TOKEN);
    if (errCode === NETWORK_FAILURE) throw new NetworkError(errMsg ?? '');
    if (!success) throw new Error(errMsg || '获取上传凭证失败');
    return v.parse(credentials, data);
  }
}
