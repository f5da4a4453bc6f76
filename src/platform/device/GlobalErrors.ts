// Errors that nobody caught.

export type GlobalErrorHandler = (error: unknown, isFatal: boolean) => void;

export interface GlobalErrors {
  getHandler(): GlobalErrorHandler;
  setHandler(handler: GlobalErrorHandler): void;
}
