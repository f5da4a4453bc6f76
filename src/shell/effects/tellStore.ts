// Tells the store and the home screen when the user comes and goes.
import { device } from '#platform/device/device.ts';
import { flushStoreReviewPrompt, initStoreReview } from '#shell/services/storeReview.ts';
import { refreshWidget } from './refreshWidget.ts';

/** Gives back the function that ends it. */
export function tellStore(): () => void {
  void initStoreReview().then(flushStoreReviewPrompt);
  return device.appState.subscribe((state) => {
    if (state === 'active') void flushStoreReviewPrompt();
    if (state === 'background') void refreshWidget();
  });
}
