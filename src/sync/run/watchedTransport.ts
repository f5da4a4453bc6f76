// Carries the calls of the engine. One on which nothing moves has failed: while it lasts, no other sync can begin.
import { sendWatched } from './sendWatched.ts';

/** The same as `fetch` to its caller. */
export async function watchedTransport(
  address: string,
  { method = 'GET', headers, body }: RequestInit,
  longestSilence?: number,
): Promise<Response> {
  const request = await sendWatched({ method, address, headers, body }, longestSilence);
  const content = request.response as ArrayBuffer;
  // Some answers may have no body, not even an empty one.
  return new Response(content.byteLength > 0 ? content : null, { status: request.status });
}
