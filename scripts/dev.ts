// `npm run dev`: the app with live reload and the server on one port. Node starts it anew when a file of the server
// changes.
import { createServer as createVite, type Plugin } from 'vite';
import { createServer, isServerPath } from '../server/createServer.ts';
import { toListener } from '../server/listen.ts';
import { logToFile } from '../server/log.ts';
import { publishHolidays } from '../server/publishHolidays.ts';
import { connectAiService } from '../server/review/connectAiService.ts';
import { readSettings } from '../server/settings.ts';
import { publishThemes } from '../server/themes/publishThemes.ts';
import { startAiStandIn } from '../server/testing/startAiStandIn.ts';
import { fakeWeChat } from '../server/World.ts';

const settings = readSettings({ KESTOVA_TEST: '1', ...process.env });
const { port, dataFolder, testAccountSecret, reviewsPerDay, roomForPictures } = settings;
const askAi = connectAiService(settings.aiService ?? (await startAiStandIn()).service);
const log = logToFile(dataFolder);
const server = createServer({
  dataFolder,
  log,
  exchangeWeChatCode: fakeWeChat,
  askAi,
  testAccountSecret,
  reviewsPerDay,
  roomForPictures,
});
publishHolidays(server.backend);
publishThemes(server.backend);
const answer = toListener(server);

const api: Plugin = {
  name: 'kestova-server',
  configureServer({ middlewares }) {
    middlewares.use((request, response, next) => {
      if (isServerPath(request.url ?? '')) answer(request, response);
      else next();
    });
  },
};

const vite = await createVite({
  // Node watches every file that it loads; other loaders write a new one each time, and the start would never end.
  configLoader: 'native',
  plugins: [api],
  server: { port, strictPort: true },
});
await vite.listen();
vite.printUrls();
