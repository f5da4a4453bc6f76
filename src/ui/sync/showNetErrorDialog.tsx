// Tells the user why a setting could not be saved, from code that may be no screen.
import { Shared } from '#core/shared/Shared.ts';
import { ConnectStateView } from './ConnectStateView.tsx';

/** Does nothing before the first user's screens exist. */
export function showNetErrorDialog(): void {
  Shared.baseStore?.customDialogStore.show({ renderContent: () => <ConnectStateView /> });
}
