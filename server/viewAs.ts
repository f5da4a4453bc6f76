// `npm run view-as -- 13800138000`: prints a code with which a developer can look at that account. It takes a phone
// number, an e-mail address or a user id, and works while the server runs.
import { Backend } from './Backend.ts';
import { readSettings } from './settings.ts';
import { runProgram, StartError } from './StartError.ts';
import { joinDatabase } from './storage/openDatabase.ts';
import { realWorld } from './World.ts';

function printCode({ accounts, viewCodes }: Backend, who: string): void {
  const account =
    accounts.find({ kind: 'phone', value: who }) ??
    accounts.find({ kind: 'email', value: who }) ??
    (accounts.user(who) ? who : null);
  if (account === null) {
    throw new StartError(
      `No account belongs to "${who}". Give a phone number, an e-mail address or a user id.`,
    );
  }
  console.log(`${viewCodes.issue(account, Date.now())}\nValid once, within 10 minutes.`);
}

await runProgram(() => {
  const backend = new Backend(joinDatabase(readSettings(process.env).dataFolder), realWorld);
  try {
    printCode(backend, process.argv[2]?.trim().toLowerCase() ?? '');
  } finally {
    backend.database.close();
  }
});
