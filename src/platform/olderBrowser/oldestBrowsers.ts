/** The oldest version of each browser that opens the app. The build, its check and the page for older ones follow it. */
export const oldestBrowsers = { chrome: 111, firefox: 128, safari: 16.4 };
