// For a browser that can't open its storage any more: only an answer of the site can still empty it.
import type { Endpoint } from '../endpoint.ts';
import { failure, success } from '../reply.ts';

export const emptyStorage: Endpoint = {
  path: 'v3/device/emptyStorage',
  // The form of another site gets here too, and would take from people what they haven't sent yet.
  answer: async ({ headers }) =>
    headers.get('Sec-Fetch-Site') === 'same-origin'
      ? { ...success(), headers: { 'Clear-Site-Data': '"storage"' } }
      : failure(403, '只能在应用内操作'),
};
