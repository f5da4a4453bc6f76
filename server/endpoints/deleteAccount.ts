// Removes an account with everything that belongs to it. All its devices are signed out.
import * as v from 'valibot';
import { endpoint } from '../endpoint.ts';
import { success } from '../reply.ts';

export const deleteAccount = endpoint({
  path: 'v3/auth/user/deleteFromPhone',
  access: 'owner',
  // The app names the account here. It must do so, lest a stray call delete one.
  body: v.object({ userid: v.string() }),
  handle({ account, backend }) {
    backend.lists.removeAccount(account.id);
    backend.accounts.remove(account.id);
    backend.objects.removeAll(account.id);
    backend.tokens.revokeAll(account.id);
    return success();
  },
});
