// Takes the records that a device has changed, of one class or of many.
import * as v from 'valibot';
import { LARGEST_UPLOAD } from '#core/schema/schema.ts';
import { endpoint } from '../endpoint.ts';
import { success } from '../reply.ts';
import { type Outcome, takeRecords } from '../sync/takeRecords.ts';
import { start } from './syncDownload.ts';

/** A first sync brings a hundred records with each call, one after another. */
const limit = { calls: 1200, per: 60_000 };

/** As many as the app sends at once. */
const MOST_RECORDS = 100;

/** One by one they are checked where they are stored: a bad record must not hold back the others. */
const records = v.pipe(v.array(v.unknown()), v.maxLength(MOST_RECORDS));

export const uploadRecords = endpoint({
  path: 'v3/sync/upload',
  access: 'account',
  limit,
  largestBody: LARGEST_UPLOAD,
  isKept: true,
  body: v.object({ modelName: v.string(), changes: records, start }),
  *handleInSteps({ body: { modelName, changes, start }, account, backend }) {
    const news = backend.starts.newsFor(start);
    if (news) return success(news);
    const { failedItems, redated } = yield* takeRecords(backend, account.id, modelName, changes);
    return success({ success: true, failedItems, redated });
  },
});

export const uploadIntegrated = endpoint({
  path: 'v3/sync/upload/integrated',
  access: 'account',
  limit,
  largestBody: LARGEST_UPLOAD,
  isKept: true,
  body: v.object({
    data: v.pipe(
      v.array(v.object({ modelName: v.string(), data: records })),
      // The answer names each class once: of two entries, it would lose the refusals of one.
      v.check((entries) => new Set(entries.map(({ modelName }) => modelName)).size === entries.length),
      v.check((entries) => entries.reduce((sum, { data }) => sum + data.length, 0) <= MOST_RECORDS),
    ),
    start,
  }),
  *handleInSteps({ body, account, backend }) {
    const news = backend.starts.newsFor(body.start);
    if (news) return success(news);
    const models: Record<string, Outcome> = {};
    for (const { modelName, data } of body.data) {
      models[modelName] = yield* takeRecords(backend, account.id, modelName, data);
    }
    const needsRefresh = Object.values(models).some((outcome) => outcome.needsRefresh);
    return success({ success: true, message: '', needsRefresh, models });
  },
});
