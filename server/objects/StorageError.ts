// A refusal of the object storage, in the XML form that its clients read.

const STATUS = {
  AccessDenied: 403,
  EntityTooLarge: 400,
  FileAlreadyExists: 409,
  InvalidAccessKeyId: 403,
  InvalidDigest: 400,
  MethodNotAllowed: 405,
  NoSuchKey: 404,
  QuotaExceeded: 403,
  RequestTimeTooSkewed: 403,
  SecurityTokenExpired: 403,
  ServerBusy: 503,
  SignatureDoesNotMatch: 403,
} as const;
type StorageErrorCode = keyof typeof STATUS;

export class StorageError extends Error {
  override name = 'StorageError';
  readonly code: StorageErrorCode;

  constructor(code: StorageErrorCode) {
    super(code);
    this.code = code;
  }

  /** The time lets a client with a wrong clock sign again. */
  toResponse(now: number): Response {
    const details = `<Code>${this.code}</Code><ServerTime>${new Date(now).toISOString()}</ServerTime>`;
    const xml = `<?xml version="1.0" encoding="UTF-8"?>\n<Error>${details}</Error>`;
    return new Response(xml, { status: STATUS[this.code], headers: { 'Content-Type': 'application/xml' } });
  }
}
