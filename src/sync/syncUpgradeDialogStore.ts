// The pill that shows how far a full sync is: the upload fills the first half of its ring, the download the second.
import { makeAutoObservable } from 'mobx';
import { AnimatedValue } from '#platform/screen/motion/AnimatedValue.ts';

export const SyncUpgradeStep = { UPLOADING_DATA: 0, DOWNLOADING_DATA: 1, COMPLETED: 2 } as const;
export type SyncUpgradeStep = (typeof SyncUpgradeStep)[keyof typeof SyncUpgradeStep];

const DEFAULT_TITLE = '正在同步';

class SyncUpgradeDialogStore {
  visible = false;
  title = DEFAULT_TITLE;
  currentStep: SyncUpgradeStep = SyncUpgradeStep.UPLOADING_DATA;
  /** Within the step, 0 to 100. */
  progress = 0;
  /** Milliseconds. */
  animationDuration = 300;
  onCompleteCallback: (() => void) | undefined = undefined;
  /** The fill of the ring over the whole run, 0 to 1. */
  readonly animatedProgress = new AnimatedValue(0);

  constructor() {
    makeAutoObservable(this, { animatedProgress: false }, { autoBind: true });
  }

  show(title = DEFAULT_TITLE): void {
    this.reset();
    this.visible = true;
    this.title = title;
  }

  hide(): void {
    this.reset();
    this.visible = false;
  }

  /** `progress` is within the step, 0 to 100. At 100 the next step begins, whichever was given. */
  updateProgress(progress: number, step?: SyncUpgradeStep): void {
    const heldStep = this.currentStep;
    this.progress = Math.min(100, Math.max(0, progress));
    if (step !== undefined) this.currentStep = step;
    this.fillRing(fillOf(heldStep, this.progress));
    if (this.progress < 100 || heldStep === SyncUpgradeStep.COMPLETED) return;
    this.currentStep =
      heldStep === SyncUpgradeStep.UPLOADING_DATA
        ? SyncUpgradeStep.DOWNLOADING_DATA
        : SyncUpgradeStep.COMPLETED;
    this.progress = 0;
  }

  complete(): void {
    this.fillRing(1);
    this.onCompleteCallback?.();
    this.currentStep = SyncUpgradeStep.COMPLETED;
    this.progress = 100;
  }

  setAnimationDuration(milliseconds: number): void {
    this.animationDuration = milliseconds;
  }

  /** It stays until another one takes its place. */
  setCompleteCallback(callback?: () => void): void {
    this.onCompleteCallback = callback;
  }

  private reset(): void {
    this.animatedProgress.set(0);
    this.currentStep = SyncUpgradeStep.UPLOADING_DATA;
    this.progress = 0;
  }

  private fillRing(fill: number): void {
    void this.animatedProgress.timing(fill, this.animationDuration);
  }
}

function fillOf(step: SyncUpgradeStep, progress: number): number {
  if (step === SyncUpgradeStep.COMPLETED) return 1;
  return step === SyncUpgradeStep.UPLOADING_DATA ? progress / 200 : 0.5 + progress / 200;
}

export const syncUpgradeDialogStore = new SyncUpgradeDialogStore();
