// The signed-in account in this device's storage: its id in plain, its token with the secrets.
import { ACCESS_TOKEN } from '#core/constants.ts';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { Shared } from '#core/shared/Shared.ts';
import { device } from '#platform/device/device.ts';
import { isObjectId } from '#platform/objectdb/objectId.ts';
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
/** Also between windows: half an account, read while another one writes it, looks like one whose id was lost. */
const inTurn = <T>(work: () => Promise<T>): Promise<T> => device.windows.inTurn(USER_STORAGE, work);

/** Rejects when the storage can't be read: that is not the same as an empty one. */
export async function loadAccount(): Promise<StoredAccount> {
  const account = await inTurn(readAccount);
  if (hasPlainToken) {
    await storeAccount(account).catch((error: unknown) =>
      AppLogger.warn('旧版本的 token 无法转入保护存储', error),
    );
  }
  return account;
}

async function readAccount(): Promise<StoredAccount> {
  const stored = readUserStorage(await device.keyValue.get(USER_STORAGE));
  const plainToken = stored.token || (await device.keyValue.get(ACCESS_TOKEN));
  const token = plainToken || (await device.protectedStorage.get(ACCESS_TOKEN)) || '';
  storedId = stored.qbid;
  hasPlainToken = Boolean(plainToken);
  return { qbid: stored.qbid, token };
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
