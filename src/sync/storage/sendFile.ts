// Puts a file to an address and tells how far it is, which only this older way of asking can do in a browser.

import { NetworkError } from '#sync/run/askServer.ts';

interface FileRequest {
  address: string;
  headers: Readonly<Record<string, string>>;
  content: Blob;
  onProgress: (sentBytes: number) => void;
}

/** Milliseconds without a movement, after which an upload has failed. A large one on a slow line may take as long as it needs. */
const LONGEST_SILENCE = 60_000;

/**
 * The storage names what it has stored by its digest. A proxy or a page that asks to sign in to a network may answer "200" as well, and
 * then the file is nowhere.
 */
const STORED = /^(?:W\/)?"[0-9a-f]{32}\b/i;

/** Rejects with a `NetworkError` when no answer came, or one that only looks like success. */
export type SendFile = (request: FileRequest) => Promise<{ status: number; text: string }>;

export const sendFile: SendFile = ({ address, headers, content, onProgress }) =>
  new Promise((resolve, reject) => {
    const request = new XMLHttpRequest();
    request.open('PUT', address);
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
    let timer: ReturnType<typeof setTimeout>;
    const waitAgain = () => {
      clearTimeout(timer);
      timer = setTimeout(() => request.abort(), LONGEST_SILENCE);
    };
    request.upload.addEventListener('progress', ({ loaded }) => {
      waitAgain();
      onProgress(loaded);
    });
    const fail = () => reject(new NetworkError('The object storage does not answer.'));
    request.addEventListener('load', () => {
      const { status, responseText } = request;
      if (status === 200 && !STORED.test(request.getResponseHeader('ETag') ?? '')) fail();
      else resolve({ status, text: responseText });
    });
    request.addEventListener('error', fail);
    request.addEventListener('abort', fail);
    request.addEventListener('loadend', () => clearTimeout(timer));
    waitAgain();
    request.send(content);
  });
