/*
 * Gives `findCaller` a proxy's address and a bare object in place of a request, and compares the
 * address that it names as the caller.
 */
import { expect, test } from 'vitest';
import { findCaller } from './findCaller.ts';

const [PROXY, CALLER] = ['192.0.2.1', '198.51.100.7'];

test.each([
  ['without a proxy nobody is believed', null, CALLER, '203.0.113.9', CALLER],
  ['behind it the proxy is', PROXY, PROXY, CALLER, CALLER],
  ['however its address is written', PROXY, `::ffff:${PROXY}`, CALLER, CALLER],
  ['also one with a longer address', '2001:db8::1', '2001:db8:0:0::1', '2001:db8::9', '2001:db8::9'],
  ['on this machine it may take either way', '127.0.0.1', '::1', CALLER, CALLER],
  ['but nobody who comes past it', PROXY, CALLER, '203.0.113.9', CALLER],
  ['nor what a caller has told it', PROXY, PROXY, `203.0.113.9, ${CALLER}`, CALLER],
  ['its own address is no caller', PROXY, PROXY, `${CALLER}, ${PROXY}`, CALLER],
  ['unless it calls by itself', PROXY, PROXY, undefined, PROXY],
  ['what is no address counts for nothing', PROXY, PROXY, 'unknown', PROXY],
])('%s', (_, proxy, remoteAddress, forwarded, caller) => {
  const request = { socket: { remoteAddress }, headers: { 'x-forwarded-for': forwarded } };
  expect(findCaller(proxy)(request)).toBe(caller);
});
