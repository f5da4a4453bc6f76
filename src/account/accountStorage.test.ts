/*
 * Checks what the stored account looks like after interrupted, overlapping and concurrent writes,
 * and after a token was left in plain storage. `restart` loads the modules afresh over the same
 * memory device, so whatever a later load finds comes from storage and not from variables of the
 * module.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { ACCESS_TOKEN } from '#core/constants.ts';
import { createMemoryDevice, type MemoryDevice } from '#platform/device/memory/memoryDevice.ts';

const ANN = '65a000000000000000000001';
const BOB = '65a000000000000000000002';

let memory: MemoryDevice;
beforeEach(() => {
  memory = createMemoryDevice();
});

function breakStorage(failure: Error | null): void {
  memory.keyValue.failure = failure;
  memory.protectedStorage.failure = failure;
}

/** The storage as a new start of the app finds it. */
async function restart() {
  // The reset gives a new `device` too, which has to be filled again before the storage is used.
  vi.resetModules();
  const fresh = await import('#platform/device/device.ts');
  fresh.device.fill(memory);
  return import('./accountStorage.ts');
}

test.each([
  ['a switch', { qbid: ANN, token: 'a' }, { qbid: BOB, token: 'b' }],
  ['a sign-out', { qbid: ANN, token: 'a' }, { qbid: '', token: '' }],
])('%s that is cut short never leaves an id with the token of another', async (_, before, after) => {
  const found = new Set<string>();
  // Each round lets the write run one microtask turn longer before the storage breaks: none in the
  // first round, 19 in the last. So the cut falls at a different point of the sequence each time.
  for (let steps = 0; steps < 20; steps++) {
    const { storeAccount } = await restart();
    await storeAccount(before);
    const write = storeAccount(after);
    for (let step = 0; step < steps; step++) await Promise.resolve();
    breakStorage(new Error('killed'));
    await write.catch(() => {});
    breakStorage(null);
    const { qbid, token } = await (await restart()).loadAccount();
    found.add(`${qbid} ${token}`);
  }
  // A Set keeps the order of insertion, so the first entry is the outcome of the earliest cut,
  // still the whole old account, and the last one is the new account. In between, an id with an
  // empty token is allowed, but not one with the token of the other account.
  expect([...found].at(0)).toBe(`${before.qbid} ${before.token}`);
  expect([...found].at(-1)).toBe(`${after.qbid} ${after.token}`);
  expect(found).not.toContain(`${ANN} b`);
  expect(found).not.toContain(`${BOB} a`);
});

test('a sign-out erases a token that is still being stored', async () => {
  const { storeAccount } = await restart();
  const { entries } = memory.protectedStorage;
  // Makes storing slower than erasing. If the sign-out did not wait for the write before it,
  // 'secret' would appear 5 ms later and stay.
  memory.protectedStorage.set = async (key, value) => {
    await new Promise((resolve) => setTimeout(resolve, 5));
    entries.set(key, value);
  };
  await Promise.all([storeAccount({ qbid: ANN, token: 'secret' }), storeAccount({ qbid: '', token: '' })]);
  expect(entries.size).toBe(0);
});

test('a window that reads while another one signs in gets the whole new account', async () => {
  // Two module instances over one device stand for two windows: they share the storage but no
  // variables.
  const [one, other] = [await restart(), await restart()];
  for (let steps = 0; steps < 20; steps++) {
    await one.storeAccount({ qbid: ANN, token: 'a' });
    const write = one.storeAccount({ qbid: BOB, token: 'b' });
    for (let step = 0; step < steps; step++) await Promise.resolve();
    // The write has begun but may not have ended, and even with 0 steps the reader must get BOB's
    // id and token together.
    expect(await other.loadAccount()).toEqual({ qbid: BOB, token: 'b' });
    await write;
  }
});

const plain = (token: string) => JSON.stringify({ state: { qbid: ANN, token, ready: true }, version: 0 });
test.each([
  ['beside the id', () => void memory.keyValue.entries.set('user-storage', plain('old')), ANN],
  ['alone', () => void memory.keyValue.entries.set(ACCESS_TOKEN, 'old'), ''],
])(
  'a token that an earlier version left in plain %s is protected as soon as possible, and then erased',
  async (_, leave, qbid) => {
    leave();
    memory.protectedStorage.failure = new Error('locked');
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    const { loadAccount, storeAccount } = await restart();
    expect(await loadAccount()).toEqual({ qbid, token: 'old' });
    // While the protected storage is locked, 'renewed' is stored nowhere, and the old token has to
    // remain where it is. That is why the next start still loads 'old', and can move it now.
    await expect(storeAccount({ qbid, token: 'renewed' })).rejects.toThrow('locked');
    memory.protectedStorage.failure = null;

    expect(await (await restart()).loadAccount()).toEqual({ qbid, token: 'old' });
    expect(JSON.stringify([...memory.keyValue.entries])).not.toContain('old');
    // The plain copy is gone by now, so this load depends on the protected one.
    expect(await (await restart()).loadAccount()).toEqual({ qbid, token: 'old' });

    await memory.keyValue.clear();
    expect(memory.protectedStorage.entries.size).toBe(0);
  },
);
