// `npm run build`: the production build alone.
import { runProgram } from '../server/StartError.ts';
import { buildApp } from './buildApp.ts';

await runProgram(buildApp);
