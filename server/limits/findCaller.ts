// Where requests come from. Behind a proxy all connections are the proxy's own, and only its word tells callers apart.
import type { IncomingHttpHeaders } from 'node:http';
import { BlockList, isIP } from 'node:net';

interface Incoming {
  headers: IncomingHttpHeaders;
  socket: { remoteAddress?: string };
}

/** What "localhost" stands for: each program takes the one that it likes, and some machines have only one. */
export const LOOPBACK = ['127.0.0.1', '::1'];

const familyOf = (address: string) => (isIP(address) === 6 ? 'ipv6' : 'ipv4');

/** `proxy`: its IP address, or null where callers reach the server themselves. */
export function findCaller(proxy: string | null): (request: Incoming) => string | undefined {
  if (proxy === null) return ({ socket }) => socket.remoteAddress;

  // Knows an address in each of the ways in which it may be written.
  const proxies = new BlockList();
  for (const address of LOOPBACK.includes(proxy) ? LOOPBACK : [proxy]) {
    proxies.addAddress(address, familyOf(address));
  }
  const isProxy = (address: string) => proxies.check(address, familyOf(address));
  return ({ headers, socket }) => {
    const { remoteAddress } = socket;
    // Anybody else can write what they like into the header.
    if (!remoteAddress || !isProxy(remoteAddress)) return remoteAddress;
    // So can whoever calls the proxy, which adds its own word at the end.
    const named = String(headers['x-forwarded-for'] ?? '').split(/[\s,]+/);
    return named.findLast((address) => isIP(address) !== 0 && !isProxy(address)) ?? remoteAddress;
  };
}
