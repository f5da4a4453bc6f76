// Puts a file to an address and tells how far it is.
import { NetworkError } from '#sync/run/askServer.ts';
import { sendWatched } from '#sync/run/sendWatched.ts';

interface FileRequest {
  address: string;
  headers: Readonly<Record<string, string>>;
  content: Blob;
  onProgress: (sentBytes: number) => void;
}

/**
 * The storage names what it has stored by its digest. A proxy or a page that asks to sign in to a network may answer "200" as well, and
 * then the file is nowhere.
 */
const STORED = /^(?:W\/)?"[0-9a-f]{32}\b/i;

/** Rejects with a `NetworkError` when no answer came, or one that only looks like success. */
export type SendFile = (request: FileRequest) => Promise<{ status: number; text: string }>;

export const sendFile: SendFile = async ({ content, ...request }) => {
  const answer = await sendWatched({ method: 'PUT', body: content, ...request }).catch(() => null);
  const isStored = STORED.test(answer?.getResponseHeader('ETag') ?? '');
  if (!answer || (answer.status === 200 && !isStored)) {
    throw new NetworkError('The object storage does not answer.');
  }
  return { status: answer.status, text: new TextDecoder().decode(answer.response as ArrayBuffer) };
};
