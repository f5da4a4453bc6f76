// Browser tests: the production build on a phone's screen, in the machine's Chromium, with touch input.
import { defineConfig } from '@playwright/test';
import type { PerWorker } from './e2e/test.ts';
import { findChromium } from './scripts/findChromium.ts';

/** The pages that people use most, once more as in the oldest Safari. */
const MOST_USED = /(?:create|diary|journal|reminders|schedule|start|taskPage)\.test\.ts$/;

export default defineConfig<object, PerWorker>({
  testDir: 'e2e',
  testMatch: '**/*.test.ts',
  // They need Java: `npm run test:android`.
  testIgnore: 'android/**',
  globalSetup: './e2e/tools/buildOnce.ts',
  fullyParallel: true,
  forbidOnly: Boolean(process.env.CI),
  // `npm test` lists those that needed another try.
  retries: process.env.CI ? 2 : 0,
  reporter: 'list',
  // Milliseconds. A busy machine takes ten times as long as an idle one, and a passing test waits for neither.
  timeout: 90_000,
  expect: { timeout: 20_000 },
  projects: [{ name: 'newest' }, { name: 'oldest', testMatch: MOST_USED, use: { oldest: 'safari' } }],
  use: {
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 2,
    isMobile: true,
    hasTouch: true,
    // Recording slows a test down; `npm test` records only its second try.
    trace: process.env.CI ? 'on-first-retry' : 'retain-on-failure',
    launchOptions: { executablePath: findChromium(), args: ['--disable-background-networking'] },
  },
});
