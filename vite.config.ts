// One bundle for every device; tests run in Node with the real in-memory database.
import react from '@vitejs/plugin-react';
import { defineConfig } from 'vitest/config';
import { buildTarget } from './scripts/browsers/buildTarget.ts';
import { fillIns } from './scripts/browsers/fillIns.ts';
import { offlineFiles } from './scripts/offlineFiles.ts';
import { startChunks } from './scripts/startChunks.ts';

export default defineConfig({
  plugins: [react(), fillIns(), offlineFiles()],
  envPrefix: ['ABOUT_', 'DEVELOPER_'],
  build: { target: buildTarget, sourcemap: false, rolldownOptions: { output: startChunks } },
  test: {
    environment: 'node',
    // A busy machine is no fault.
    testTimeout: 30_000,
    // `npm test` names those that needed another try.
    retry: process.env.CI ? 1 : 0,
    projects: [
      {
        extends: true,
        test: {
          name: 'unit',
          include: ['src/**/*.test.{ts,tsx}', 'server/**/*.test.ts', 'scripts/**/*.test.ts'],
        },
      },
      {
        // Days and weeks once more where clocks change twice a year, on the other side of UTC.
        extends: true,
        test: {
          name: 'new-york',
          include: ['src/core/dates/**/*.test.ts'],
          env: { TZ: 'America/New_York' },
        },
      },
    ],
  },
});
