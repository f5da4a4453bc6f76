// The conversation below a piece of feedback. Nobody reads or answers another user's.
import * as v from 'valibot';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import { isObjectId } from '#platform/objectdb/objectId.ts';
import { type Call, endpoint } from '../endpoint.ts';
import { refuse, success } from '../reply.ts';
import type { WireRecord } from '../storage/RecordStore.ts';

const id = v.custom<string>(isObjectId);
const feedback = { uid: id, sid: id };

/** How the app knows the service among the authors. */
const SERVICE = { name: 'Kestova', isFormal: true, profilePicUrl: 'kestova' };

/** null until the account's device has sent it, and for everybody else. */
function findOwn({ account, backend }: Call, id: string): WireRecord | null {
  const found = backend.records.find('Suggestion', id);
  return found?.place.owner === account.id && !isDeleted(found.record.docStatus as number)
    ? found.record
    : null;
}

export const listFeedbackReplies = endpoint({
  path: 'v3/suggestion/reply/list',
  access: 'account',
  limit: { calls: 120, per: 60_000 },
  body: v.object(feedback),
  handle(call) {
    const { account, backend, body } = call;
    // What has just been written has no replies yet, and needn't have arrived.
    if (!findOwn(call, body.sid)) return success({ data: [] });
    const { name, isFormal, profilePicUrl } = backend.accounts.user(account.id)!;
    const replies = backend.feedbackReplies.list(body.sid).map(({ author, createdAt, content }) => ({
      createdBy: author === null ? SERVICE : { name, isFormal, profilePicUrl },
      createdAt,
      content,
      attachment: [],
    }));
    return success({ data: replies });
  },
});

export const replyToFeedback = endpoint({
  path: 'v3/suggestion/reply',
  access: 'account',
  limit: { calls: 20, per: 60_000 },
  isKept: true,
  body: v.object({ ...feedback, content: v.pipe(v.string(), v.minLength(1), v.maxLength(2000)) }),
  handle(call) {
    const { account, backend, body, now } = call;
    const record = findOwn(call, body.sid);
    if (!record) return refuse('这条反馈还没有同步，请稍后再试');
    const last = backend.feedbackReplies.list(body.sid).at(-1);
    // Who did not get the answer sends it again.
    const isKnown = last?.author === account.id && last.content === body.content;
    if (!isKnown)
      backend.feedbackReplies.add(record, { author: account.id, createdAt: now, content: body.content });
    return success();
  },
});
