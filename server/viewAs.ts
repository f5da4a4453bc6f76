// `npm run view-as -- 13800138000`: prints a code with which a developer can look at that account. It takes a phone
// number, an e-mail address or a user id, and works while the server runs.
import { Backend } from './Backend.ts';
import { readSettings } from './settings.ts';
import { realWorld } from './World.ts';

const who = process.argv[2]?.trim().toLowerCase() ?? '';
const backend = new Backend(readSettings(process.env).dataFolder, realWorld);
const { accounts, viewCodes } = backend;

const account =
  accounts.find({ kind: 'phone', value: who }) ??
  accounts.find({ kind: 'email', value: who }) ??
  (accounts.user(who) ? who : null);
if (account === null) {
  console.error(`No account belongs to "${who}". Give a phone number, an e-mail address or a user id.`);
  process.exitCode = 1;
} else {
  console.log(`${viewCodes.issue(account, Date.now())}\nValid once, within 10 minutes.`);
}
backend.database.close();
