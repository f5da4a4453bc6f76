// `npm start`: builds the app where it changed and serves it together with its server.
import { runProgram } from '../server/StartError.ts';
import { buildApp } from './buildApp.ts';

await runProgram(async () => {
  await buildApp();
  await import('../server/main.ts');
});
