// The home drawer for screens. Read it in a MobX observer: only what a component reads makes it render again.
import { createContext, useContext } from 'react';
import { DrawerStore } from './DrawerStore.ts';

const DrawerContext = createContext(new DrawerStore());

export const DrawerProvider = DrawerContext.Provider;

export const useDrawerContext = (): DrawerStore => useContext(DrawerContext);
