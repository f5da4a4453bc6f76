// Adds the file to a build that older browsers load before the app.
import { build, type Plugin, type Rolldown } from 'vite';

export const FILL_INS = 'fillIns.js';

export const fillIns = (): Plugin => ({
  name: 'kestova-fill-ins',
  apply: 'build',
  async generateBundle() {
    const { output } = (await build({
      configFile: false,
      publicDir: false,
      logLevel: 'warn',
      build: {
        write: false,
        // The oldest must be able to read it: it tells them that they are too old.
        target: 'es2015',
        rolldownOptions: { input: 'src/platform/olderBrowser/fillIns.ts', output: { format: 'iife' } },
      },
    })) as Rolldown.RolldownOutput;
    this.emitFile({ type: 'asset', fileName: FILL_INS, source: output[0].code });
  },
});
