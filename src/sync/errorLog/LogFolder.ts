// One user's error logs on this device: a file for each day, and a note of which were uploaded. The steps of a change must not
// mix with those of another: `ErrorLog` sees to that.
import { dayNumber, formatDateToYMD } from '#core/dates/day.ts';
import { SyncLogger } from '#core/diagnostics/Logger.ts';
import { device } from '#platform/device/device.ts';
import type { LogEntry } from './LogEntry.ts';

interface UploadMark {
  /** An ISO text in UTC. */
  uploadTime: string;
  uploadUrl: string;
}

export interface LogFile extends Partial<UploadMark> {
  fileName: string;
  filePath: string;
  /** "yyyy-MM-dd". */
  date: string;
  isUploaded: boolean;
  logs: LogEntry[];
}

const STATE_FILE = 'upload_state.json';
const DAY_FILE = /^(\d{4}-\d\d-\d\d)\.json$/;
const KEPT_DAYS = 30;

export class LogFolder {
  readonly #path: string;

  constructor(userId: string) {
    this.#path = [device.files.documentsFolder, 'sync_error_logs', userId].filter(Boolean).join('/');
  }

  /** The newest day first. Files that can't be read are left out. */
  async list(): Promise<LogFile[]> {
    await device.files.makeFolder(this.#path);
    const marks = await this.#readMarks();
    const names = (await device.files.list(this.#path)).filter((name) => DAY_FILE.test(name));
    const files: LogFile[] = [];
    for (const fileName of names.toSorted().toReversed()) {
      const filePath = this.#fileAt(fileName);
      try {
        const logs = toEntries(JSON.parse(await device.files.readText(filePath)));
        const date = DAY_FILE.exec(fileName)![1]!;
        files.push({ fileName, filePath, date, isUploaded: fileName in marks, ...marks[fileName], logs });
      } catch (error) {
        SyncLogger.warn('【SYNC_LOG】日志文件无法读取:', fileName, error);
      }
    }
    return files;
  }

  /** Puts the entries in front of the day's others, which then wait for an upload again. */
  async add(entries: readonly LogEntry[], now: Date): Promise<void> {
    const name = `${formatDateToYMD(now)}.json`;
    const earlier = await this.#readDay(name);
    await device.files.writeText(this.#fileAt(name), JSON.stringify([...entries, ...earlier]));
    const { [name]: mark, ...others } = await this.#readMarks();
    if (mark) await this.#writeMarks(others);
  }

  async markUploaded(fileName: string, mark: UploadMark): Promise<void> {
    await this.#writeMarks({ ...(await this.#readMarks()), [fileName]: mark });
  }

  remove(): Promise<void> {
    return device.files.remove(this.#path);
  }

  async removeOld(now: Date): Promise<void> {
    try {
      for (const name of await device.files.list(this.#path)) {
        const day = DAY_FILE.exec(name)?.[1];
        if (day && dayNumber(now) - dayNumber(day) > KEPT_DAYS) await device.files.remove(this.#fileAt(name));
      }
    } catch (error) {
      SyncLogger.warn('【SYNC_LOG】旧日志清理失败:', error);
    }
  }

  #fileAt(name: string): string {
    return `${this.#path}/${name}`;
  }

  async #readMarks(): Promise<Record<string, UploadMark>> {
    try {
      const marks: unknown = JSON.parse(await device.files.readText(this.#fileAt(STATE_FILE)));
      return { ...(marks as Record<string, UploadMark>) };
    } catch {
      // Missing or damaged: all files are uploaded once more.
      return {};
    }
  }

  #writeMarks(marks: Record<string, UploadMark>): Promise<void> {
    return device.files.writeText(this.#fileAt(STATE_FILE), JSON.stringify(marks));
  }

  async #readDay(name: string): Promise<LogEntry[]> {
    try {
      return toEntries(JSON.parse(await device.files.readText(this.#fileAt(name))));
    } catch {
      // A damaged file must not keep new entries out.
      return [];
    }
  }
}

function toEntries(content: unknown): LogEntry[] {
  if (!Array.isArray(content)) throw new TypeError('not a list of entries');
  return content as LogEntry[];
}
