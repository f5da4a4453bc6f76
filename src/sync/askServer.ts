// One call of a run to the server.
import { NetworkError } from './NetworkError.ts';
import { type SyncRun, waitIn } from './SyncRun.ts';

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
