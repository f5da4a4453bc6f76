// One call of a run to the server.
import { type SyncRun, waitIn } from './SyncRun.ts';

/** A call that did not succeed. The error log and crash reporting leave it out. */
export class NetworkError extends Error {
  override name = 'NetworkError';
  readonly isNetworkError = true;
  /** The server client's code, or the server's own. */
  readonly errorCode: string;
  /** Of the HTTP answer, if one came. */
  readonly status: number | undefined;

  constructor(message: string, errorCode = '', status?: number) {
    super(message);
    this.errorCode = errorCode;
    this.status = status;
  }
}

/** The data of a successful answer; `failure` is the message where the server gives none. */
export async function askServer(
  run: SyncRun,
  path: string,
  question: object,
  failure: string,
): Promise<unknown> {
  const { success, data, errMsg, errCode, status } = await waitIn(run, run.api.post(path, question));
  if (!success) throw new NetworkError(errMsg || failure, errCode, status);
  return data;
}
