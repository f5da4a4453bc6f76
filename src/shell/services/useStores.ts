// How screens reach the stores that they share. Code that is no screen finds them in `Shared.baseStore`.
import { createContext, useContext } from 'react';
import type { User } from '#core/schema/User.ts';
import type { StoreContext } from '#core/ports.ts';
import { storesWithoutUser } from './createStoreContext.ts';

export const storeContext = createContext<StoreContext>(storesWithoutUser);

export const useStores = (): StoreContext => useContext(storeContext);

/** For screens that only a signed-in user sees. */
export function useUser(): User {
  const { user } = useStores();
  if (!user) throw new Error('This screen needs a signed-in user.');
  return user;
}
