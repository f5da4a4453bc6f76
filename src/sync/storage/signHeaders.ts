// Signs a request to the object storage, as the service's header signature wants it.

interface Credentials {
  accessKeyId: string;
  accessKeySecret: string;
}

/** Gives the "Authorization" header. `headers` have lower-case names; `resource` is "/", the bucket, "/" and the key. */
export async function signHeaders(
  method: string,
  headers: Readonly<Record<string, string>>,
  resource: string,
  { accessKeyId, accessKeySecret }: Credentials,
): Promise<string> {
  const signed = Object.keys(headers).filter((name) => name.startsWith('x-oss-'));
  const text = [
    method,
    headers['content-md5'] ?? '',
    headers['content-type'] ?? '',
    headers['x-oss-date'] ?? headers.date,
    ...signed.toSorted().map((name) => `${name}:${headers[name]}`),
    resource,
  ].join('\n');
  return `OSS ${accessKeyId}:${await hmacSha1(text, accessKeySecret)}`;
}

async function hmacSha1(text: string, secret: string): Promise<string> {
  const encoder = new TextEncoder();
  const algorithm = { name: 'HMAC', hash: 'SHA-1' };
  const key = await crypto.subtle.importKey('raw', encoder.encode(secret), algorithm, false, ['sign']);
  const signature = await crypto.subtle.sign('HMAC', key, encoder.encode(text));
  return btoa(String.fromCharCode(...new Uint8Array(signature)));
}
