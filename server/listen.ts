// Puts a server on a port.
import { once } from 'node:events';
import { readFileSync } from 'node:fs';
import { createServer as createHttpServer, type RequestListener, type Server as HttpServer } from 'node:http';
import { createServer as createHttpsServer } from 'node:https';
import type { AddressInfo } from 'node:net';
import { getRequestListener, type HttpBindings } from '@hono/node-server';
import type { Server } from './createServer.ts';
import { findCaller, LOOPBACK } from './limits/findCaller.ts';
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

/**
 * Connections that wait to be let in. Of more, the system forgets some, whose callers try again after a second or three: nobody is to
 * suffer that because a stranger brings a thousand at once.
 */
const BACKLOG = 4096;

/** Codes for what is no address of this machine. */
const MISSING = ['EADDRNOTAVAIL', 'EAFNOSUPPORT', 'ENOTFOUND', 'EAI_AGAIN'];

function createListener({ certificate }: Place, answer: RequestListener): HttpServer {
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
  if (error.code === 'EACCES') {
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

/** null when the host is no address of this machine. */
async function open(place: Place, answer: RequestListener): Promise<HttpServer | null> {
  const listener = createListener(place, answer);
  try {
    await once(listener.listen({ port: place.port, host: place.host, backlog: BACKLOG }), 'listening');
    return listener;
  } catch (error) {
    const fault = error as NodeJS.ErrnoException;
    if (MISSING.includes(fault.code!)) return null;
    throw explain(fault, place);
  }
}

export async function listen(server: Server, place: Place): Promise<Listening> {
  const answer = toListener(server, place.proxy);
  const listeners: HttpServer[] = [];
  const close = () => Promise.all(listeners.map((each) => new Promise((resolve) => each.close(resolve))));

  let { port } = place;
  try {
    for (const host of place.host === 'localhost' ? LOOPBACK : [place.host]) {
      const listener = await open({ ...place, host, port }, answer);
      if (!listener) continue;
      listeners.push(listener);
      port = (listener.address() as AddressInfo).port;
    }
    if (listeners.length === 0) {
      throw new StartError(`KESTOVA_HOST must be an address of this machine; it is "${place.host}".`);
    }
  } catch (error) {
    // The program couldn't end while one of them is open.
    await close();
    server.close();
    throw error;
  }

  return {
    url: addressOf({ ...place, port }),
    async stop() {
      server.endWaiting();
      const impatient = setTimeout(() => {
        for (const listener of listeners) listener.closeAllConnections();
      }, PATIENCE);
      await close();
      clearTimeout(impatient);
      server.close();
    },
  };
}
