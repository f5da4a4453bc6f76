// The server's own themes: asks for them, stores them as a download would, and points the user's two slots at them.
import { Api } from '#core/api/Api.ts';
import type { ApiResult } from '#core/api/ApiResult.ts';
import { API_PATHS } from '#core/api/apiPaths.ts';
import { SyncLogger } from '#core/diagnostics/Logger.ts';
import { queryPreferenceDoc, updatePreferenceDoc } from '#core/records/preferenceDocs.ts';
import { Theme } from '#core/schema/Theme.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { isObjectId } from '#platform/objectdb/objectId.ts';
import { processDownloadedModelData } from '#sync/download/processDownloadedModelData.ts';
import type { WireRecord } from '#sync/records/serializeBySchema.ts';
import { startCurrentRun } from '#sync/run/startCurrentRun.ts';
import type { SyncRun } from '#sync/run/SyncRun.ts';
import { readAppliedSet, readAppliedTheme, readAppliedThemes } from './marketReplies.ts';

interface Page {
  page?: number;
  pageSize?: number;
}

type Caller = Pick<SyncRun['api'], 'post'>;

const ownApi = new Api();

export const getThemeMarketDetail = (question: { themeId: string }): Promise<ApiResult> =>
  ownApi.post(API_PATHS.POST_THEME_MARKET_DETAIL, question);

export const getThemeSetList = ({ page = 1, pageSize = 20 }: Page): Promise<ApiResult> =>
  ownApi.post(API_PATHS.POST_THEME_MARKET_SETS, { page, pageSize });

/** The device writes the slots itself. */
const skipPreference = true;

const applyThemeMarketTheme = (api: Caller, question: { themeId: string }): Promise<ApiResult> =>
  api.post(API_PATHS.POST_THEME_MARKET_APPLY, { ...question, skipPreference });

const applyThemeSet = (api: Caller, question: { setId: string }): Promise<ApiResult> =>
  api.post(API_PATHS.POST_THEME_MARKET_APPLY_SET, { ...question, skipPreference });

const getAppliedThemes = (api: Caller, question: { themeIds: string[] }): Promise<ApiResult> =>
  api.post(API_PATHS.POST_THEME_MARKET_APPLIED, question);

export const APPLYING_FAILED = '应用失败，请稍后重试';

/** null: the account changed meanwhile, and nobody is left to be told. */
export type ApplyResult = { success: true } | { success: false; message: string } | null;

interface Applied {
  themes: WireRecord[];
  slots: { themeId?: string; darkThemeId?: string };
}

/** Throws when the answer can't be stored; then neither theme nor slot has changed. */
export async function applyOfficialTheme(themeId: string, run = startCurrentRun()): Promise<ApplyResult> {
  const result = await applyThemeMarketTheme(run.api, { themeId });
  const reply = readAppliedTheme(result);
  if (!reply) return keep(run, result, null);
  const slot = reply.field ?? (reply.theme.isDark === true ? 'darkThemeId' : 'themeId');
  return keep(run, result, { themes: [reply.theme], slots: { [slot]: reply.themeId ?? themeId } });
}

/** The same for a pair, which fills both slots at once. */
export async function applyOfficialThemeSet(setId: string, run = startCurrentRun()): Promise<ApplyResult> {
  const result = await applyThemeSet(run.api, { setId });
  const reply = readAppliedSet(result);
  if (!reply) return keep(run, result, null);
  const { light, dark } = reply;
  const slots = {
    themeId: reply.themeId ?? (light._id as string),
    darkThemeId: reply.darkThemeId ?? (dark._id as string),
  };
  return keep(run, result, { themes: [light, dark], slots });
}

function keep(run: SyncRun, { errMsg }: ApiResult, applied: Applied | null): ApplyResult {
  const { database } = run;
  if (!run.isCurrent()) return null;
  if (!applied) return { success: false, message: errMsg || APPLYING_FAILED };
  // The record comes from the server; without it there are no slots.
  if (!queryPreferenceDoc()) return { success: false, message: APPLYING_FAILED };
  database.write(() => {
    processDownloadedModelData(database, Theme.modelName, applied.themes);
    updatePreferenceDoc(applied.slots);
  });
  return { success: true };
}

interface Fetching {
  isRunning: boolean;
  /** The server has answered for these, be it that it doesn't know them. */
  asked: Set<string>;
}

/** An emptied database begins anew, and so does another account's. */
const fetchingFor = new WeakMap<Database, Fetching>();

/** After a sync: fetches the themes in the user's slots that another device applied. Never fails; the next sync tries again. */
export async function ensureAppliedOfficialThemes(run: SyncRun): Promise<void> {
  const fetching = fetchingFor.get(run.database) ?? { isRunning: false, asked: new Set() };
  fetchingFor.set(run.database, fetching);
  if (fetching.isRunning) return;
  fetching.isRunning = true;
  try {
    await fetchMissing(run, fetching.asked);
  } catch (error) {
    SyncLogger.warn('【SYNC】补拉已应用的官方主题失败，下次同步再试:', error);
  } finally {
    fetching.isRunning = false;
  }
}

async function fetchMissing(run: SyncRun, asked: Set<string>): Promise<void> {
  const { database, api } = run;
  const { themeId, darkThemeId } = queryPreferenceDoc() ?? {};
  const themeIds = [...new Set([themeId, darkThemeId])]
    .filter(isObjectId)
    .filter((id) => !asked.has(id) && !database.find(Theme, id));
  if (themeIds.length === 0) return;

  const reply = readAppliedThemes(await getAppliedThemes(api, { themeIds }));
  if (!reply || !run.isCurrent()) return;
  const { themes } = reply;
  database.write(() => processDownloadedModelData(database, Theme.modelName, themes));
  for (const id of themeIds) asked.add(id);
  SyncLogger.log(`【SYNC】补拉已应用的官方主题：请求 ${themeIds.length} 份，写入 ${themes.length} 份`);
}
