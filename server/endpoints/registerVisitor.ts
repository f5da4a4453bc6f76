// Every new install begins with an account of its own.
import * as v from 'valibot';
import { startSession } from '../accounts/startSession.ts';
import { endpoint } from '../endpoint.ts';
import { success } from '../reply.ts';

export const registerVisitor = endpoint({
  path: 'v3/auth/user/registerVisitor',
  access: 'none',
  limit: { calls: 60, per: 60 * 60_000 },
  body: v.object({}),
  handle: ({ backend, now }) => success(startSession(backend, backend.accounts.create(), now)),
});
