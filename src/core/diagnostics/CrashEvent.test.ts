/*
 * Checks that numbers, links, ids and user folders don't change a fingerprint, while the top of
 * the stack does.
 */
import { expect, test } from 'vitest';
import { computeFingerprint } from './CrashEvent.ts';

const of = (message: string, stack?: string) =>
  computeFingerprint({ level: 'error', name: 'Error', message, stack });

// Pins the hash of "error|Error|abc|": another order of the parts or another hash would give known
// faults new fingerprints.
test('the server knows this fingerprint from every device', () => {
  expect(of('abc')).toBe('sr2ici');
});

test.each([
  ['no row 17', 'no row 4'],
  ['GET https://a.b/c?d failed', 'GET http://x.y failed'],
  ['task 65f1a2b3c4d5e6f708192a3b', 'task 0123456789ABCDEF01234567'],
  ['id 123e4567-e89b-12d3-a456-426614174000', 'id 00000000-0000-0000-0000-00000000000a'],
  ['open /Users/ann/x', 'open /Users/bob/x'],
])('"%s" is the same fault as "%s"', (a, b) => {
  expect(of(a)).toBe(of(b));
  expect(of(a, 'Error\n  at f')).not.toBe(of(b, 'Error\n  at g'));
});
