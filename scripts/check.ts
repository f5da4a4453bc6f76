// `npm run check`: everything that can be told without running the app, in under half a minute.
import { runChecks } from './runChecks.ts';

const failed = await runChecks();
process.exitCode = failed.length === 0 ? 0 : 1;
