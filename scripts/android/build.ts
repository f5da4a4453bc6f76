// `npm run android`: the app as a package for Android phones.
import { statSync } from 'node:fs';
import { readSettings } from '../../server/settings.ts';
import { runProgram } from '../../server/StartError.ts';
import { buildApp } from '../buildApp.ts';
import { buildPackage, offerPackage, PACKAGE } from './buildPackage.ts';
import { findServerAddress } from './serverAddress.ts';
import { findSigningKey } from './signingKey.ts';
import { prepareTools } from './tools.ts';

await runProgram(async () => {
  const { dataFolder, port } = readSettings(process.env);
  const server = findServerAddress(process.env, port);
  prepareTools();
  await buildApp();
  buildPackage({ app: 'dist', server }, findSigningKey(process.env, dataFolder));
  offerPackage();
  console.log(`${PACKAGE} is ready: ${(statSync(PACKAGE).size / 1e6).toFixed(1)} MB.`);
});
