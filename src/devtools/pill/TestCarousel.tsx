// The demo of the progress pill as a page of its own. The system's way back leaves it.
import { BaseStore } from '#services/BaseStore.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { SyncUpgradeExample } from './SyncUpgradeExample.tsx';

export const TestCarousel = screenObserver<BaseStore, object>(BaseStore, () => <SyncUpgradeExample />, {
  showSafeBottom: false,
});
