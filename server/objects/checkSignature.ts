// Finds out who signed a request to the object storage: "OSS", the key's id and an HMAC-SHA1 over what the request says.
import { createHmac } from 'node:crypto';
import { isSameSecret } from '../secrets.ts';
import { StorageError } from './StorageError.ts';
import type { StorageKeys } from './StorageKeys.ts';

const AUTHORIZATION = /^OSS ([^:]+):(.+)$/;
/** Milliseconds between the client's clock and this one. */
const LARGEST_SKEW = 15 * 60_000;

/** `resource`: "/", the bucket, "/" and the object's key. */
function textToSign({ method, headers }: Pick<Request, 'method' | 'headers'>, resource: string): string {
  const signedHeaders = [...headers]
    .filter(([name]) => name.startsWith('x-oss-'))
    .map(([name, value]) => `${name}:${value}`)
    .toSorted();
  return [
    method,
    headers.get('Content-MD5') ?? '',
    headers.get('Content-Type') ?? '',
    // Browsers don't let a page set the other one.
    headers.get('x-oss-date') ?? headers.get('Date') ?? '',
    ...signedHeaders,
    resource,
  ].join('\n');
}

const sign = (text: string, secret: string): string =>
  createHmac('sha1', secret).update(text).digest('base64');

/** The account that the credentials were given to. */
export function checkSignature(request: Request, resource: string, keys: StorageKeys, now: number): string {
  const { headers } = request;
  const [, id = '', signature = ''] = AUTHORIZATION.exec(headers.get('Authorization') ?? '') ?? [];
  if (!id) throw new StorageError('AccessDenied');
  const owner = keys.find(id, now);
  if (!owner) throw new StorageError('InvalidAccessKeyId');
  const { AccessKeySecret, SecurityToken } = owner.key;
  const isRight =
    isSameSecret(signature, sign(textToSign(request, resource), AccessKeySecret)) &&
    isSameSecret(headers.get('x-oss-security-token') ?? '', SecurityToken);
  if (!isRight) throw new StorageError('SignatureDoesNotMatch');
  if (owner.expiresAt <= now) throw new StorageError('SecurityTokenExpired');
  const signedAt = Date.parse(headers.get('x-oss-date') ?? headers.get('Date') ?? '');
  if (!(Math.abs(signedAt - now) <= LARGEST_SKEW)) throw new StorageError('RequestTimeTooSkewed');
  return owner.account;
}
