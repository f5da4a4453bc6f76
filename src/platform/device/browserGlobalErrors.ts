// Errors that reached the window uncaught. The browser prints them itself.
import type { GlobalErrorHandler, GlobalErrors } from './GlobalErrors.ts';

const ignore: GlobalErrorHandler = () => {};

export function browserGlobalErrors(): GlobalErrors {
  let handler = ignore;
  window.addEventListener('error', ({ error }: ErrorEvent) => {
    // Without an error object it is a notice of the browser, such as a layout observer that was late.
    if (error) handler(error, true);
  });
  window.addEventListener('unhandledrejection', ({ reason }) => handler(reason, false));
  return {
    getHandler: () => handler,
    setHandler(next) {
      handler = next;
    },
  };
}
