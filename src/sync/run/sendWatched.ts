// One request that ends when nothing moves on it. A large one on a slow line may take as long as it needs, and only this older way of
// asking shows how an upload moves.

/** Milliseconds. */
const LONGEST_SILENCE = 60_000;

interface WatchedRequest {
  method: string;
  address: string;
  headers?: HeadersInit | undefined;
  body?: BodyInit | null | undefined;
  onProgress?: (sentBytes: number) => void;
}

/** Resolves once the answer is there, as an `ArrayBuffer`. Rejects with a `TypeError` when none came. */
export function sendWatched(
  { method, address, headers, body, onProgress }: WatchedRequest,
  longestSilence = LONGEST_SILENCE,
): Promise<XMLHttpRequest> {
  const { promise, resolve, reject } = Promise.withResolvers<XMLHttpRequest>();
  const request = new XMLHttpRequest();
  let timer: ReturnType<typeof setTimeout>;
  const waitAgain = () => {
    clearTimeout(timer);
    timer = setTimeout(() => request.abort(), longestSilence);
  };
  request.open(method, address);
  request.responseType = 'arraybuffer';
  new Headers(headers).forEach((value, name) => request.setRequestHeader(name, value));
  request.upload.addEventListener('progress', ({ loaded }) => {
    waitAgain();
    onProgress?.(loaded);
  });
  // Comes with every part of the answer.
  request.addEventListener('readystatechange', waitAgain);
  request.addEventListener('load', () => resolve(request));
  request.addEventListener('error', () => reject(new TypeError('The server could not be reached.')));
  request.addEventListener('abort', () => reject(new TypeError('The server kept silent for too long.')));
  request.addEventListener('loadend', () => clearTimeout(timer));
  waitAgain();
  request.send(body as XMLHttpRequestBodyInit);
  return promise;
}
