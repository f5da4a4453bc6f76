// Sends what changed since the positions that a device names, page by page.
import * as v from 'valibot';
import { endpoint } from '../endpoint.ts';
import { success } from '../reply.ts';
import { START } from '../storage/ChangeLog.ts';
import { EVERYBODY } from '../storage/placeOf.ts';
import { PageReader } from '../sync/PageReader.ts';
import { newRoom, readModel } from '../sync/readModel.ts';

/**
 * Both calls turn the positions that a device sends into starting points and answer with what lies
 * after them. One reads a single class; the other reads many classes and the lists through one
 * PageReader, and returns a cursor while there is more. In both, news from `starts` comes first
 * and ends the call.
 */
const stamp = v.pipe(
  v.string(),
  v.transform((text) => Date.parse(text)),
  v.number(),
);
/**
 * Text that is no time parses to NaN, which `v.number()` refuses: the call fails instead of
 * starting over.
 */
const sentPosition = { lastSyncTime: v.nullish(stamp), lastId: v.nullish(v.string()) };
/**
 * Without a time, or with one of 0, the reading begins at START and `lastId` counts for nothing.
 */
const toPosition = ({ lastSyncTime, lastId }: { lastSyncTime?: number | null; lastId?: string | null }) =>
  lastSyncTime ? { stamp: lastSyncTime, id: lastId ?? '' } : START;
const position = v.pipe(v.object(sentPosition), v.transform(toPosition));

const WATERMARK = '__watermark';
/**
 * The watermark lies among the positions under its own key. It is taken out here, so that what
 * remains is one position for each class.
 */
const listState = v.pipe(
  v.objectWithRest({ [WATERMARK]: v.nullish(v.string(), null) }, position),
  v.transform(({ [WATERMARK]: watermark, ...positions }) => ({ positions, watermark })),
);

/** Each class is looked up by itself. The app has about twenty. */
const MOST_CLASSES = 100;

/** Of the server, as the device knows it. */
export const start = v.optional(v.nullable(v.string()));

export const downloadRecords = endpoint({
  path: 'v3/sync/download',
  access: 'account',
  body: v.object({ modelName: v.string(), ...sentPosition, start }),
  handle({ body, account, backend }) {
    // News goes out alone: nothing is handed over and no record is read.
    const news = backend.starts.newsFor(body.start);
    if (news) return success(news);
    backend.deliveries.handOver(account.id);
    const stretch = {
      scopes: [account.id, EVERYBODY],
      model: body.modelName,
      after: toPosition(body),
    } as const;
    return success(readModel(backend.records.changes, stretch, newRoom(backend.world.recordsPerPage)));
  },
});

export const downloadIntegrated = endpoint({
  path: 'v3/sync/download/integrated',
  access: 'account',
  body: v.object({
    single: v.pipe(v.record(v.string(), position), v.maxEntries(MOST_CLASSES)),
    openlist: v.record(v.string(), listState),
    /** Counts for the progress; the positions alone decide what is sent. */
    cursor: v.nullish(v.object({ total: v.number(), sent: v.number() })),
    start,
  }),
  handle({ body, account, backend }) {
    const news = backend.starts.newsFor(body.start);
    if (news) return success(news);
    backend.deliveries.handOver(account.id);
    const reader = new PageReader(backend.records, account.id, backend.world.recordsPerPage, body);
    // Both reads share one reader and go in this order. `hasMore` and `sent` are taken from it
    // afterwards, as they depend on what was read.
    const data = { single: reader.readSingle(), openlist: reader.readLists() };
    const { hasMore } = reader;
    const sent = (body.cursor?.sent ?? 0) + reader.sent;
    // Counted once, on the first page with more to come, then carried by the cursor. With a total
    // of 500 and pages of 200, the second page makes `sent` 400 and the progress 0.8.
    const total = body.cursor?.total ?? (hasMore ? reader.countAll() : sent);
    return success({
      data,
      hasMore,
      nextCursor: hasMore ? { total, sent } : null,
      progress: {
        tableProgress: hasMore ? Math.min(1, sent / total) : 1,
        completedTables: reader.completed,
        totalTables: reader.total,
        syncCompleted: !hasMore,
      },
    });
  },
});
