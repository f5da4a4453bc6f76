/*
 * Checks the signature against a known answer, so that a change in the layout of the signed text
 * is noticed.
 */
import { expect, test } from 'vitest';
import { signHeaders } from './signHeaders.ts';

test("gives the signature of the service's own example", async () => {
  // Without `x-oss-date`, the plain date is signed. The two `x-oss-` headers stand unsorted, so
  // the sorting is tested too.
  const headers = {
    'content-md5': 'ODBGOERFMDMzQTczRUY3NUE3NzA5QzdFNUYzMDQxNEM=',
    'content-type': 'text/html',
    date: 'Thu, 17 Nov 2005 18:49:58 GMT',
    'x-oss-meta-author': 'foo@bar.com',
    'x-oss-magic': 'abracadabra',
  };
  const credentials = {
    accessKeyId: '44CF9590006BF252F707',
    accessKeySecret: 'OtxrzxIsfpFjA7SwPzILwy8Bw21TLhquhboDYROV',
  };
  expect(await signHeaders('PUT', headers, '/oss-example/nelson', credentials)).toBe(
    'OSS 44CF9590006BF252F707:26NBxoKdsyly4EDv6inkoDft/yA=',
  );
});
