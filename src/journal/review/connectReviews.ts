// The server and the device's records, as one account's reviews use them.
import type { ApiResult } from '#core/api/ApiResult.ts';
import { Note } from '#core/schema/Note.ts';
import { isObjectId } from '#platform/objectdb/objectId.ts';
import { startCurrentRun } from '#sync/run/startCurrentRun.ts';
import { waitIn } from '#sync/run/SyncRun.ts';
import { SyncManager } from '#sync/SyncManager.ts';
import { generateReview, markReviewRead, restoreReview } from './reviewCalls.ts';
import type { ReviewServer } from './ReviewFlow.ts';

export function connectReviews(): ReviewServer {
  const run = startCurrentRun();
  const sync = SyncManager.getInstance();
  const call = (request: Promise<ApiResult>) => waitIn(run, request);
  return {
    upload: () => waitIn(run, sync.uploadEverything()),
    generate: (periodKey) => call(generateReview({ periodKey })),
    restore: (noteId) => call(restoreReview({ noteId })),
    download: () => waitIn(run, sync.syncModel(Note.modelName)),
    findNote: (id) => (isObjectId(id) ? run.database.find(Note, id) : null),
    markRead(note) {
      // Past the record layer: the read mark alone is nothing to upload.
      run.database.write(() => {
        note.aiHasRead = true;
      });
      void markReviewRead({ noteId: note._id });
    },
  };
}
