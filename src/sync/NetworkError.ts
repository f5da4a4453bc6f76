// A call to the server that did not succeed. The error log and crash reporting leave it out.

export class NetworkError extends Error {
  override name = 'NetworkError';
  readonly isNetworkError = true;
  /** The server client's code, or the server's own. */
  readonly errorCode: string;

  constructor(message: string, errorCode = '') {
    super(message);
    this.errorCode = errorCode;
  }
}
