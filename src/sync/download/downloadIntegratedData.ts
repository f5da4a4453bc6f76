// Fetches everything that changed since the stored positions, page by page. A page and its positions are stored together.
import { applyPage } from './applyPage.ts';
import { askKnownServer } from '#sync/run/askKnownServer.ts';
import { type DownloadProgress, readPage } from './downloadReplies.ts';
import { readAnewAfterUpdate } from './knownServer.ts';
import { reportFailure } from '#sync/run/reportFailure.ts';
import { DOWNLOAD_MODEL_LIST } from '#sync/SYNC_CONSTANTS.ts';
import type { SyncRun } from '#sync/run/SyncRun.ts';
import { type DownloadParams, prepareDownloadParams } from './syncStates.ts';

/** In a row. A server that always knows of more and never sends it would keep the download for ever. */
const MOST_EMPTY_PAGES = 100;

/** Resolves when the server has no more: until then, records may refer to others that have not arrived. */
export async function downloadIntegratedData(
  run: SyncRun,
  onProgress: (progress: DownloadProgress) => void = () => {},
): Promise<void> {
  let cursor: unknown;
  let lastQuestion = '';
  let pages = 0;
  let emptyPages = 0;
  let totalRecords = 0;
  readAnewAfterUpdate(run.database);
  try {
    for (let hasMore = true; hasMore; pages++) {
      let params: DownloadParams;
      const ask = () => (params = prepareDownloadParams(run.database, DOWNLOAD_MODEL_LIST, cursor));
      const question = JSON.stringify(ask());
      if (question === lastQuestion || emptyPages > MOST_EMPTY_PAGES) throw new Error('下载没有进展，已停止');
      lastQuestion = question;

      const page = readPage(await askKnownServer(run, 'sync/download/integrated', ask, '下载失败'));
      const records = await applyPage(run, page.data, params!, page.hasMore);
      emptyPages = records === 0 ? emptyPages + 1 : 0;
      totalRecords += records;
      if (page.progress) onProgress(page.progress);
      cursor = page.nextCursor;
      hasMore = page.hasMore;
    }
  } catch (error) {
    await reportFailure(run, error, {
      modelName: 'INTEGRATED',
      operation: 'download',
      title: '【DOWNLOAD】整合下载流程失败:',
      reportInfo: { type: 'downloadIntegrated', extraInfo: { iterationCount: pages + 1, totalRecords } },
    });
    throw error;
  }
}
