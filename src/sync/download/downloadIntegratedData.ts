// Fetches everything that changed since the stored positions, page by page. A page and its positions are stored together.
import { SyncLogger } from '#core/diagnostics/Logger.ts';
import { applyPage } from './applyPage.ts';
import { askKnownServer } from '#sync/run/askKnownServer.ts';
import { type DownloadProgress, readPage } from './downloadReplies.ts';
import { reportFailure } from '#sync/run/reportFailure.ts';
import { DOWNLOAD_MODEL_LIST, SYNC_CONSTANTS } from '#sync/SYNC_CONSTANTS.ts';
import type { SyncRun } from '#sync/run/SyncRun.ts';
import { type DownloadParams, prepareDownloadParams } from './syncStates.ts';

export interface DownloadResult {
  /** False when the limit of pages ended the download early: records may refer to others that have not arrived. */
  isComplete: boolean;
}

export async function downloadIntegratedData(
  run: SyncRun,
  onProgress: (progress: DownloadProgress) => void = () => {},
): Promise<DownloadResult> {
  let cursor: unknown;
  let lastQuestion = '';
  let pages = 0;
  let totalRecords = 0;
  try {
    for (; pages < SYNC_CONSTANTS.MAX_ITERATIONS; pages++) {
      let params: DownloadParams;
      const ask = () => (params = prepareDownloadParams(run.database, DOWNLOAD_MODEL_LIST, cursor));
      const question = JSON.stringify(ask());
      if (question === lastQuestion) throw new Error('下载没有进展，已停止');
      lastQuestion = question;

      const page = readPage(await askKnownServer(run, 'sync/download/integrated', ask, '下载失败'));
      totalRecords += await applyPage(run, page.data, params!, page.hasMore);
      if (page.progress) onProgress(page.progress);
      if (!page.hasMore) return { isComplete: true };
      cursor = page.nextCursor;
    }
    SyncLogger.warn('【DOWNLOAD】达到最大迭代次数限制，停止下载');
    return { isComplete: false };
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
