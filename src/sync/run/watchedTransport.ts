// Carries the calls of the engine. One on which nothing moves has failed: while it lasts, no other sync can begin. A large one on a
// slow line may take as long as it needs, and only this older way of asking shows how an upload moves.
import type { Clock } from './Clock.ts';

/** Milliseconds. */
const LONGEST_SILENCE = 60_000;

/** The same as `fetch` to its caller. */
export const watchedTransport =
  (clock: Clock, longestSilence = LONGEST_SILENCE) =>
  (address: string, { method = 'GET', headers, body }: RequestInit): Promise<Response> => {
    const { promise, resolve, reject } = Promise.withResolvers<Response>();
    const request = new XMLHttpRequest();
    let stopWaiting: (() => void) | undefined;
    const waitAgain = () => {
      stopWaiting?.();
      stopWaiting = clock.after(longestSilence, () => request.abort());
    };
    request.open(method, address);
    request.responseType = 'arraybuffer';
    new Headers(headers).forEach((value, name) => request.setRequestHeader(name, value));
    request.upload.addEventListener('progress', waitAgain);
    // Comes with every part of the answer.
    request.addEventListener('readystatechange', waitAgain);
    request.addEventListener('load', () => {
      const content = request.response as ArrayBuffer;
      // Some answers may have no body, not even an empty one.
      resolve(new Response(content.byteLength > 0 ? content : null, { status: request.status }));
    });
    request.addEventListener('error', () => reject(new TypeError('The server could not be reached.')));
    request.addEventListener('abort', () => reject(new TypeError('The server kept silent for too long.')));
    request.addEventListener('loadend', () => stopWaiting?.());
    waitAgain();
    request.send(body as XMLHttpRequestBodyInit);
    return promise;
  };
