// The app's entry: the device first, then the ports between the layers, then the screens.
import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { userStore } from '#account/userStore.ts';
import { Logger, LogLevel } from '#core/diagnostics/Logger.ts';
import { safeAreaStore } from './core/screen/safeAreaStore.ts';
import { androidSystem } from './platform/device/android/systemBridge.ts';
import { createBrowserDevice } from './platform/device/browser/browserDevice.ts';
import { startServiceWorker } from './platform/device/browser/serviceWorker.ts';
import { type Device, device } from '#platform/device/device.ts';
import { observeRecords } from '#platform/objectdb/observeRecords.ts';
import { fillPorts } from '#shell/ports.ts';
import { App } from '#shell/start/App.tsx';
import '#ui/theme/tokens.css';
import '#ui/theme/base.css';

async function createDevice(): Promise<Device> {
  if (androidSystem) {
    const { createAndroidDevice } = await import('./platform/device/android/androidDevice.ts');
    return createAndroidDevice();
  }
  void startServiceWorker();
  return createBrowserDevice();
}

if (import.meta.env.PROD) Logger.level = LogLevel.WARN;
observeRecords();
device.fill(await createDevice());
safeAreaStore.updateInsets(device.safeArea.current());
device.safeArea.subscribe((insets) => safeAreaStore.updateInsets(insets));
fillPorts();
// The first screens need it soon.
void userStore.hydrate();
// A browser asks for an icon font once, when the first icon shows; by then a first start may have lost the network.
for (const font of document.fonts) font.load().catch(() => {});

createRoot(document.getElementById('root')!).render(
  <StrictMode>
    <App />
  </StrictMode>,
);
