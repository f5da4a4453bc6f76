// The server as a program: it reads the settings, prints its address and stops cleanly when told to.
import manifest from '../package.json' with { type: 'json' };
import { createServer } from './createServer.ts';
import { listen } from './listen.ts';
import { logToFile } from './log.ts';
import { publishHolidays } from './publishHolidays.ts';
import { connectAiService } from './review/connectAiService.ts';
import { readSettings } from './settings.ts';
import { runProgram } from './StartError.ts';
import { publishThemes } from './themes/publishThemes.ts';
import { fakeWeChat, noWeChat } from './World.ts';

/** Milliseconds for one that was told to stop just now, and lets its calls finish. */
const PATIENCE_WITH_ANOTHER = 8000;

async function start(): Promise<void> {
  const settings = readSettings(process.env);
  const { dataFolder, isTest, testAccountSecret, aiService, reviewsPerDay, roomForPictures } = settings;
  // Others on this machine can't read the data, also in a folder that was made beforehand and is open to them.
  process.umask(0o077);
  const server = createServer({
    dataFolder,
    appFolder: 'dist',
    packageFolder: 'android/build',
    patience: PATIENCE_WITH_ANOTHER,
    log: logToFile(dataFolder),
    exchangeWeChatCode: isTest ? fakeWeChat : noWeChat,
    askAi: aiService && connectAiService(aiService),
    testAccountSecret,
    reviewsPerDay,
    roomForPictures,
  });
  publishHolidays(server.backend);
  publishThemes(server.backend);
  const { url, stop } = await listen(server, settings);
  let stopping = false;
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) {
    // A terminal and npm may both pass on the same Ctrl+C.
    process.on(signal, () => {
      if (stopping) return;
      stopping = true;
      void stop().then(() => process.exit(0));
    });
  }

  console.log(`Kestova is running: ${url}`);
  if (server.backend.isNew) {
    console.log(
      `It has made a new database in "${dataFolder}". If there should be one already, stop it and name the right folder in KESTOVA_DATA.`,
    );
  }

  const packaged = server.backend.world.packageVersion();
  if (packaged !== null && packaged !== manifest.version) {
    console.log(
      `Phones still get an older version of the app, and this is ${manifest.version}: "npm run android" builds their package anew.`,
    );
  }
}

await runProgram(start);
