// What every call to the server resolves to.

/** `errCode` when no usable answer came: nothing may be concluded about the account or the data. */
export const NETWORK_FAILURE = 'E_0001';
/** `errCode` when the server refuses the visitor's token. */
export const GUEST_REFUSED = 'E_GUEST_AUTH';

export interface ApiResult {
  success: boolean;
  /** Comes from outside: look before you use it. */
  data?: unknown;
  errCode?: string;
  errMsg?: string;
  /** On failures that the server answered: the HTTP status, and its own code and text. */
  status?: number;
  statusCode?: string;
  message?: string;
  /** This device's clock when the result was made, epoch milliseconds. */
  sysTime: number;
}
