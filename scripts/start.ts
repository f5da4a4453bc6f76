// `npm start`: builds the app where it changed and serves it together with its server.
import { buildApp } from './buildApp.ts';

await buildApp();
await import('../server/main.ts');
