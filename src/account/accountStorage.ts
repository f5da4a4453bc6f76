// The signed-in account in this device's storage: its id in plain, its token with the secrets.
import { ACCESS_TOKEN } from '#core/constants.ts';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { Shared } from '#core/shared/Shared.ts';
import { device } from '#platform/device/device.ts';
import { isObjectId } from '#platform/objectdb/objectId.ts';
import { takeTurns } from '#platform/takeTurns.ts';
import * as v from 'valibot';

/** Both are empty while there is no account. */
export interface StoredAccount {
  qbid: string;
  token: string;
}

const USER_STORAGE = 'user-storage';

const text = v.fallback(v.string(), '');
const userStorage = v.object({ state: v.object({ qbid: text, token: text }) });

/** The stored id as far as it is known; null before the first access and after a failed one. */
let storedId: string | null = null;
/** Earlier versions kept the token in plain. It stays there only while it can't be protected: a visitor has nothing else. */
let hasPlainToken = false;
const inTurn = takeTurns();

/** Rejects when the storage can't be read: that is not the same as an empty one. */
export async function loadAccount(): Promise<StoredAccount> {
  const stored = readUserStorage(await device.keyValue.get(USER_STORAGE));
  const plainToken = stored.token || (await device.keyValue.get(ACCESS_TOKEN));
  const token = plainToken || (await device.protectedStorage.get(ACCESS_TOKEN)) || '';
  const account = { qbid: stored.qbid, token };
  storedId = stored.qbid;
  hasPlainToken = Boolean(plainToken);
  if (hasPlainToken) {
    await storeAccount(account).catch((error: unknown) =>
      AppLogger.warn('旧版本的 token 无法转入保护存储', error),
    );
  }
  return account;
}

/** Calls are carried out in their order. Rejects when the device can't keep the account. */
export const storeAccount = (account: StoredAccount): Promise<void> => inTurn(() => writeAccount(account));

/** Resolves when nothing waits to be stored any more. */
export const accountStored = (): Promise<void> => inTurn(async () => {});

/**
 * The app may be killed between two writes. One account's id must then never stand beside another's token, so the id goes
 * first: a token alone still finds its account.
 */
async function writeAccount({ qbid, token }: StoredAccount): Promise<void> {
  if (token !== '' && storedId !== qbid) await writeId('');
  await Shared.saveToken(token);
  if (storedId !== qbid || hasPlainToken) await writeId(qbid);
}

async function writeId(qbid: string): Promise<void> {
  storedId = null;
  if (hasPlainToken) await device.keyValue.remove(ACCESS_TOKEN);
  await device.keyValue.set(USER_STORAGE, JSON.stringify({ state: { qbid }, version: 0 }));
  hasPlainToken = false;
  storedId = qbid;
}

function readUserStorage(json: string | null): StoredAccount {
  try {
    const { qbid, token } = v.parse(userStorage, JSON.parse(json ?? '')).state;
    return { qbid: isObjectId(qbid) ? qbid : '', token };
  } catch {
    return { qbid: '', token: '' };
  }
}
