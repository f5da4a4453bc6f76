// `npm run build`: the production build alone.
import { buildApp } from './buildApp.ts';

await buildApp();
