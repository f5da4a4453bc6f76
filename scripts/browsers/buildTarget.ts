import { oldestBrowsers } from '../../src/platform/olderBrowser/oldestBrowsers.ts';

/** The syntax of scripts and styles that a build comes down to. */
export const buildTarget = Object.entries(oldestBrowsers).map(([name, version]) => `${name}${version}`);
