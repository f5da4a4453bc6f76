// A call to the server that did not succeed. The error log and crash reporting leave it out.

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
