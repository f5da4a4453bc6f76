// Tests of the Android package without a phone; `npm run test:android` builds what they need.
import base from '../../playwright.config.ts';
import { findOldWindow } from '../../scripts/android/oldWindow.ts';
import { cameraOptions } from '../tools/cameraFilm.ts';

const launchOptions = {
  ...base.use?.launchOptions,
  args: [
    '--disable-background-networking',
    // Desktop browsers keep secure pages away from plain servers in the local network; phones don't.
    '--disable-features=LocalNetworkAccessChecks',
    // An old one has no other answer to whoever wants the camera.
    '--use-fake-ui-for-media-stream',
    ...cameraOptions,
  ],
};
const executablePath = findOldWindow();

// Playwright asks for a default export.
// oxlint-disable-next-line import/no-default-export
export default {
  ...base,
  testDir: '.',
  testIgnore: [],
  globalSetup: undefined,
  projects: [
    { name: 'new window' },
    ...(executablePath
      ? [{ name: 'old window', use: { launchOptions: { ...launchOptions, executablePath } } }]
      : []),
  ],
  use: { ...base.use, launchOptions, serviceWorkers: 'block' },
};
