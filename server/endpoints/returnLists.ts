// After a backup was restored: a device that has something later tells so, and what was decided of its account's lists since then.
import * as v from 'valibot';
import { endpoint } from '../endpoint.ts';
import { success } from '../reply.ts';

const member = v.object({
  userid: v.string(),
  categoryId: v.string(),
  status: v.number(),
  updatedAt: v.string(),
  seal: v.string(),
});

/** Those who have left are among them. */
const MOST_MEMBERS = 5000;

export const returnLists = endpoint({
  path: 'v3/sync/returnLists',
  access: 'account',
  limit: { calls: 60, per: 60_000 },
  body: v.object({
    members: v.pipe(v.array(member), v.maxLength(MOST_MEMBERS)),
    /** Lists and sub-lists. */
    deleted: v.pipe(v.array(v.string()), v.maxLength(MOST_MEMBERS)),
  }),
  *handleInSteps({ body: { members, deleted }, account, backend: { lists, records, starts }, now }) {
    yield* lists.bringBack(members);
    for (const id of deleted) {
      yield* lists.delete(id, account.id);
      yield;
    }
    for (const model of ['User', 'userData']) {
      for (const record of records.list(account.id, model)) records.insist(model, record);
    }
    const openLists = records.listsOf(account.id);
    starts.noteLoss(openLists, now);
    return success({ openLists });
  },
});
