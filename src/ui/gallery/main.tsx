// The gallery's entry. It is no part of the production build; `npm run dev` serves it as "/gallery".
import { autorun } from 'mobx';
import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { toast } from '#core/ports.ts';
import { Shared } from '#core/shared/Shared.ts';
import { openTestRealm } from '#core/testing/openTestRealm.ts';
import { browserPhotos } from '#platform/device/browser/browserPhotos.ts';
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memory/memoryDevice.ts';
import { DatabaseProvider } from '#platform/objectdb/useDatabase.ts';
import { createStoreContext, storeContext, storesWithoutUser } from '#services/useStores.ts';
import { showToastError, showToastInfo, showToastSuccess } from '#ui/overlays/showToast.ts';
import { applyTheme } from '#ui/theme/applyTheme.ts';
import { Gallery } from './Gallery.tsx';
import { galleryTheme } from './galleryTheme.ts';
import '#ui/theme/tokens.css';
import '#ui/theme/base.css';

// Fills the ports for device and toast, opens a test realm and renders the gallery with it. The
// order matters: the ports are there before anything draws, and the awaited realm brings the user
// that the stores are made with. React's context and Shared.baseStore get the same stores object.
// Photos come after the spread, so the browser's replace those of the memory device.
device.fill({ ...createMemoryDevice(), photos: browserPhotos });
toast.fill({ error: showToastError, success: showToastSuccess, info: showToastInfo });
// Runs at once and again after each change of the main colour or of dark mode, because the record
// getter reads both.
autorun(() => applyTheme(galleryTheme.record));
const { realm, user } = await openTestRealm();
const stores = createStoreContext({ ...storesWithoutUser, user }, galleryTheme);
Shared.baseStore = stores;

createRoot(document.getElementById('root')!).render(
  <StrictMode>
    <DatabaseProvider value={realm}>
      <storeContext.Provider value={stores}>
        <Gallery />
      </storeContext.Provider>
    </DatabaseProvider>
  </StrictMode>,
);
