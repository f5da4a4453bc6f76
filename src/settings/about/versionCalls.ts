// What the server says of the app's versions. It answers before anybody has signed in.
import { Api, URL_VERSION_PUBLIC } from '#core/api/Api.ts';
import { API_PATHS } from '#core/api/apiPaths.ts';
import { toDate } from '#core/dates/day.ts';
import { format } from 'date-fns/format';
import { takesPackage } from './openAppStore.ts';

export interface VersionEntry {
  version: string;
  title?: string;
  description?: string;
}

export interface ChangeLogEntry extends VersionEntry {
  importance: number;
  publishedAt?: string | number;
}

interface VersionAnswer {
  forceUpdate?: boolean;
  forceUpdateDetail?: string;
  /** `latestVersion` is to be offered unasked. */
  hasUpdate?: boolean;
  latestVersion?: VersionEntry | null;
  /** For a user who asks. */
  newestVersion?: VersionEntry | null;
}

const api = () => new Api().updateVersion(URL_VERSION_PUBLIC);

/** The name under which the server knows this app, on every device. */
const platform = 'android';

/** null without an answer. */
export async function versionCheck(version: string): Promise<VersionAnswer | null> {
  const body = { platform, version, takesPackage: takesPackage() };
  const { success, data } = await api().post(API_PATHS.VERSION_CHECK, body);
  return success ? (data as VersionAnswer) : null;
}

/** Newest first; null without an answer. */
export async function versionLog(): Promise<ChangeLogEntry[] | null> {
  const { success, data } = await api().post(API_PATHS.VERSION_LOG, { platform });
  return success ? ((data as { list?: ChangeLogEntry[] }).list ?? []) : null;
}

/** The lines of a description: they are parted by line breaks or by " / ". */
export const changeLines = (description?: string): string[] =>
  (description ?? '')
    .split(/\n| \/ /)
    .map((line) => line.trim())
    .filter(Boolean);

/** "3月8日" */
export const publishedDay = (time: string | number): string => format(toDate(time), 'M月d日');
