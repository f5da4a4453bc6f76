// Puts a server on a port.
import { readFileSync } from 'node:fs';
import { createServer as createHttpServer, type RequestListener } from 'node:http';
import { createServer as createHttpsServer } from 'node:https';
import type { AddressInfo } from 'node:net';
import { getRequestListener, type HttpBindings } from '@hono/node-server';
import type { Server } from './createServer.ts';
import { findCaller } from './limits/findCaller.ts';
import type { Settings } from './settings.ts';
import { StartError } from './StartError.ts';

type Place = Pick<Settings, 'host' | 'port' | 'certificate'> & Partial<Pick<Settings, 'proxy'>>;

interface Listening {
  /** The address to open in a browser. */
  url: string;
  /** Takes no new calls, lets those under way finish, and then closes the data. */
  stop: () => Promise<void>;
}

/** Milliseconds that calls under way get at the end. */
const PATIENCE = 5000;

/** Milliseconds without a byte, after which nobody seems to read an answer any more. A train may stay in a tunnel for some. */
const SILENCE = 60_000;

function createListener({ certificate }: Place, answer: RequestListener) {
  if (!certificate) return createHttpServer(answer);
  const { certFile, keyFile } = certificate;
  try {
    return createHttpsServer({ cert: readFileSync(certFile), key: readFileSync(keyFile) }, answer);
  } catch (error) {
    const { message } = error as Error;
    throw new StartError(`The HTTPS certificate or its key cannot be used: ${message}.`, { cause: error });
  }
}

function explain(error: NodeJS.ErrnoException, { host, port }: Place): Error {
  if (error.code === 'EADDRINUSE') {
    return new StartError(`Port ${port} is in use. Choose another one: KESTOVA_PORT=${port + 1} npm start`);
  }
  if (error.code === 'EACCES' || error.code === 'EADDRNOTAVAIL' || error.code === 'ENOTFOUND') {
    return new StartError(`The server cannot listen on ${host}, port ${port} (${error.code}).`);
  }
  return error;
}

function nameInUrl(host: string): string {
  // "Every address" is nothing that a browser can open.
  if (host === '0.0.0.0' || host === '::') return 'localhost';
  return host.includes(':') ? `[${host}]` : host;
}

/** The address to open in a browser. */
export const addressOf = ({ host, port, certificate }: Place): string =>
  `${certificate ? 'https' : 'http'}://${nameInUrl(host)}:${port}`;

export function toListener(
  server: Server,
  proxy: string | null = null,
  silence: number = SILENCE,
): RequestListener {
  const callerOf = findCaller(proxy);
  const respond = getRequestListener(
    async (request, env) => {
      const { incoming, outgoing } = env as HttpBindings;
      const response = await server.handle(request, callerOf(incoming));
      // Not before: a call may wait for somebody outside, and a body has a limit of its own.
      outgoing.setTimeout(silence);
      return response;
    },
    { overrideGlobalObjects: false },
  );
  return (incoming, outgoing) => void respond(incoming, outgoing);
}

export async function listen(server: Server, place: Place): Promise<Listening> {
  const { host, port } = place;
  const http = createListener(place, toListener(server, place.proxy));
  await new Promise<void>((resolve, reject) => {
    http.once('error', (error) => reject(explain(error, place)));
    http.listen(port, host, resolve);
  });

  const { port: actualPort } = http.address() as AddressInfo;
  return {
    url: addressOf({ ...place, port: actualPort }),
    async stop() {
      server.endWaiting();
      const impatient = setTimeout(() => http.closeAllConnections(), PATIENCE);
      await new Promise((resolve) => http.close(resolve));
      clearTimeout(impatient);
      server.close();
    },
  };
}
