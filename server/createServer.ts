// The whole server without a port: a function from request to response. Tests put it into one process with the app.
import { Hono, type Context } from 'hono';
import { compress } from 'hono/compress';
import { cors } from 'hono/cors';
import { AppFiles } from './AppFiles.ts';
import { Backend } from './Backend.ts';
import type { Endpoint } from './endpoint.ts';
import { endpoints } from './endpoints.ts';
import { answerHelpPage } from './help/answerHelpPage.ts';
import { networkOf } from './limits/Sender.ts';
import { UnreadAnswers } from './limits/UnreadAnswers.ts';
import { answerObjectRequest } from './objects/answerObjectRequest.ts';
import { watchPictures } from './objects/removeUnnamedPictures.ts';
import { answerPackageFile, PACKAGED_APP, packagePaths, packageVersion } from './packageFiles.ts';
import { failure, type Reply, toJson } from './reply.ts';
import { freeSpaceIn, lockFolder } from './storage/dataFolder.ts';
import { openDatabase } from './storage/openDatabase.ts';
import { realWorld, type World } from './World.ts';

export interface ServerOptions extends Partial<World> {
  /** A folder, made when missing, or ":memory:". */
  dataFolder: string;
  /** The built app; without it only the API answers. */
  appFolder?: string;
  /** Where the Android package is built. */
  packageFolder?: string;
  /** Milliseconds that another server has to leave the folder. */
  patience?: number;
}

export interface Server {
  /** `address` tells callers without an account apart, for rate limits. */
  handle(request: Request, address?: string): Promise<Response>;
  /** For tests that look behind the API or prepare records. */
  backend: Backend;
  /** Calls that wait for somebody outside get their answer now. */
  endWaiting(): void;
  /** Call it once nothing is under way any more. */
  close(): void;
}

interface Env {
  Bindings: { address: string };
}

/** What isn't a file of the app. */
export const isServerPath = (path: string): boolean => /^\/(?:api|storage|help)\//.test(path);

const BEARER = /^Bearer (\S+)$/i;

/** A `Response` would copy the bytes twice. */
const inOnePiece = (bytes: Uint8Array) =>
  new ReadableStream<Uint8Array>({
    start(controller) {
      controller.enqueue(bytes);
      controller.close();
    },
  });

function send(context: Context<Env>, { status, body, headers }: Reply): Response {
  const json = toJson(body);
  // By its length, a short answer is known to need no compression.
  const kind = { 'Content-Type': 'application/json', 'Content-Length': `${json.length}` };
  return context.body(inOnePiece(json), status as 200, { ...kind, ...headers });
}

export function createServer(options: ServerOptions): Server {
  const { dataFolder, appFolder, packageFolder, patience, ...world } = options;
  // First of all: a newer version would change the tables of one that still runs.
  const unlockFolder = lockFolder(dataFolder, patience);
  const surroundings = {
    freeSpace: () => freeSpaceIn(dataFolder),
    packageVersion: () => (packageFolder ? packageVersion(packageFolder) : null),
  };
  const backend = new Backend(openDatabase(dataFolder), { ...realWorld, ...surroundings, ...world });
  const endWatch = watchPictures(backend);
  const { log } = backend.world;
  const unreadAnswers = new UnreadAnswers();
  const app = new Hono<Env>();

  const readerOf = ({ env }: Context<Env>) => ({ account: null, network: networkOf(env.address) });
  const refuseToSend = (context: Context<Env>) => send(context, failure(503, '服务器繁忙，请稍后再试'));
  /** For all that may be long. */
  const deliver = async (context: Context<Env>, response: Response) => {
    if (context.req.method === 'HEAD') {
      await response.body?.cancel();
      return new Response(null, response);
    }
    const noteFault = (error: Error) => backend.faults.note(context.req.path, error);
    const delivered = await unreadAnswers.send(response, readerOf(context), noteFault);
    return delivered ?? refuseToSend(context);
  };
  const answer = async (context: Context<Env>, { path, answer }: Endpoint) => {
    const started = performance.now();
    const caller = {
      token: BEARER.exec(context.req.header('Authorization') ?? '')?.[1] ?? null,
      address: context.env.address,
      network: networkOf(context.env.address),
      userAgent: context.req.header('User-Agent') ?? '',
      timezone: context.req.header('x-timezone') ?? '',
    };
    const reply = await answer(context.req.raw, caller, backend);
    const ms = Math.round(performance.now() - started);
    log({ event: 'call', path, status: reply.status, statusCode: reply.body.statusCode, ms });
    return deliver(context, send(context, reply));
  };
  app.use('/api/*', compress());
  for (const path of ['/api/*', '/storage/*']) {
    app.use(path, cors({ origin: PACKAGED_APP, maxAge: 7200 }));
  }
  for (const endpoint of endpoints) {
    app.post(`/api/${endpoint.path}`, (context) => answer(context, endpoint));
  }
  app.all('/api/*', (context) => send(context, failure(404, '接口不存在')));
  app.all('/storage/*', async (context) =>
    deliver(context, await answerObjectRequest(context.req.raw, networkOf(context.env.address), backend)),
  );

  app.get('/help/:page', (context) => answerHelpPage(context.req.param('page')));

  if (packageFolder) {
    for (const path of packagePaths) {
      app.get(path, async (context) =>
        // To open a file only to close it again, a thousand times, would keep others waiting.
        unreadAnswers.hasRoom(readerOf(context))
          ? deliver(context, await answerPackageFile(packageFolder, path))
          : refuseToSend(context),
      );
    }
  }
  if (appFolder) {
    const files = new AppFiles(appFolder);
    app.get('*', (context) => deliver(context, files.answer(context.req.raw)));
  }

  app.onError((error, context) => {
    // A device that hangs up halfway is no fault of the server's.
    const hasHungUp = (error as NodeJS.ErrnoException).code === 'ECONNRESET';
    if (!hasHungUp) backend.faults.note(context.req.path, error);
    return send(context, failure(500, '服务器异常'));
  });

  return {
    handle: async (request, address = 'here') => app.fetch(request, { address }),
    backend,
    endWaiting: () => backend.reviews.stop(),
    close() {
      endWatch();
      backend.database.close();
      unlockFolder();
    },
  };
}
