import { expect, test, vi } from 'vitest';
import { syncUpgradeDialogStore as pill, SyncUpgradeStep } from './syncUpgradeDialogStore.ts';

const { UPLOADING_DATA, DOWNLOADING_DATA, COMPLETED } = SyncUpgradeStep;

test('the upload fills the first half of the ring, the download the second', () => {
  // On a page that nobody sees, the ring takes each value at once.
  vi.stubGlobal('document', { visibilityState: 'hidden' });
  vi.stubGlobal('cancelAnimationFrame', () => {});
  const onComplete = vi.fn();
  pill.setCompleteCallback(onComplete);
  pill.show('正在同步数据');
  const states = [
    () => pill.updateProgress(-5),
    () => pill.updateProgress(40),
    () => pill.updateProgress(250),
    () => pill.updateProgress(60, DOWNLOADING_DATA),
    () => pill.updateProgress(100, DOWNLOADING_DATA),
    () => pill.complete(),
    () => pill.hide(),
  ].map((act) => {
    act();
    return [pill.animatedProgress.get(), pill.currentStep, pill.progress, pill.visible];
  });
  expect(states).toEqual([
    [0, UPLOADING_DATA, 0, true],
    [0.2, UPLOADING_DATA, 40, true],
    [0.5, DOWNLOADING_DATA, 0, true],
    [0.8, DOWNLOADING_DATA, 60, true],
    [1, COMPLETED, 0, true],
    [1, COMPLETED, 100, true],
    [0, UPLOADING_DATA, 0, false],
  ]);
  expect(onComplete).toHaveBeenCalledOnce();
});
