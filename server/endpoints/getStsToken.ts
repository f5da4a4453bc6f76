// Credentials with which a device puts the account's own files into the object storage for an hour.
import * as v from 'valibot';
import { endpoint } from '../endpoint.ts';
import { success } from '../reply.ts';

export const getStsToken = endpoint({
  path: 'v3/auth/getStsToken',
  access: 'account',
  // The storage remembers each of them for two hours.
  limit: { calls: 300, per: 60 * 60_000 },
  body: v.object({}),
  handle: ({ account, backend, now }) => success(backend.storageKeys.issue(account.id, now)),
});
