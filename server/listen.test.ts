/*
 * Opens real sockets to a server on a free port, to see when connections end and on which
 * addresses it can be reached.
 */
import { once } from 'node:events';
import { createServer as createHttpServer } from 'node:http';
import { type AddressInfo, connect } from 'node:net';
import { networkInterfaces } from 'node:os';
import { expect, test } from 'vitest';
import { createServer } from './createServer.ts';
import { listen, toListener } from './listen.ts';

const SILENCE = 100;

test('a connection ends when nobody reads its answer, and not while one is awaited', async () => {
  const server = createServer({ dataFolder: ':memory:' });
  const handle = async ({ url }: Request) => {
    // Three times the silence allowed: a limit that ran during the wait would cut the connection
    // before the answer.
    await new Promise((resolve) => setTimeout(resolve, 3 * SILENCE));
    return new Response(new Uint8Array(url.endsWith('/long') ? 30_000_000 : 1));
  };
  const http = createHttpServer(toListener({ ...server, handle }, null, SILENCE)).listen(0, '127.0.0.1');
  await once(http, 'listening');
  const reader = connect((http.address() as AddressInfo).port, '127.0.0.1');
  // All three go over one connection. The second short call shows that the limit set with the
  // first answer doesn't hit the next wait.
  for (const path of ['/short', '/short', '/long']) {
    reader.write(`GET ${path} HTTP/1.1\r\nHost: localhost\r\n\r\n`);
    const [start] = (await once(reader, 'data')) as [Buffer];
    expect(start.toString('latin1')).toMatch(/^HTTP\/1.1 200/);
  }
  // From here nothing is taken off the socket, so the rest of the 30,000,000 bytes gets stuck and
  // the silence begins.
  reader.pause();
  const connections = () => new Promise((resolve) => http.getConnections((_, count) => resolve(count)));
  await expect.poll(connections).toBe(0);
  reader.destroy();
  http.close();
  server.close();
});

test('"localhost" is each address by which programs on this machine may call it', async () => {
  const own = Object.values(networkInterfaces()).flatMap((all) => all!.map(({ address }) => address));
  const server = createServer({ dataFolder: ':memory:' });
  // With port 0 the system picks one for the first address, and `listen` then asks for the same on
  // the second.
  const { url, stop } = await listen(server, { host: 'localhost', port: 0, certificate: null });
  const { port } = new URL(url);
  // An address that this machine lacks is skipped, as `listen` does too.
  for (const host of ['127.0.0.1', '::1'].filter((address) => own.includes(address))) {
    const connection = connect(Number(port), host);
    await once(connection, 'connect');
    connection.destroy();
  }
  await stop();
});
