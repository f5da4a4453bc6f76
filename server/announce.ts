// `npm run announce -- "新版本" "周视图更快了。" https://…`: puts an announcement into everybody's inbox, with their next sync. The
// address may be left out. It works while the server runs.
import { Backend } from './Backend.ts';
import { readSettings } from './settings.ts';
import { runProgram, StartError } from './StartError.ts';
import { joinDatabase } from './storage/openDatabase.ts';
import { realWorld } from './World.ts';

await runProgram(() => {
  const [title = '', content = '', address = ''] = process.argv.slice(2).map((text) => text.trim());
  if (!title || !content) throw new StartError('Give a title and a text, each in quotes.');
  if (address && !/^https?:$/.test(URL.parse(address)?.protocol ?? '')) {
    throw new StartError(`"${address}" is no web address.`);
  }
  const { database, deliveries } = new Backend(joinDatabase(readSettings(process.env).dataFolder), realWorld);
  try {
    const count = deliveries.announce({ title, content, ...(address && { actionUrl: address }) });
    console.log(`${count} accounts will get it.`);
  } finally {
    database.close();
  }
});
