// Which features the user wants to see. What they never touched is on.
import { makeAutoObservable } from 'mobx';

interface FeaturePreference {
  showEisenhowerInDrawer?: boolean | null;
  showAnniversaryInDrawer?: boolean | null;
  showDiaryCardInTaskList?: boolean | null;
}

class FeatureConfigStore {
  showEisenhowerInDrawer = true;
  showAnniversaryInDrawer = true;
  showDiaryCardInTaskList = true;

  constructor() {
    makeAutoObservable(this);
  }

  /** Of another account, be it without a record yet. */
  initialize(preference?: FeaturePreference | null): void {
    this.showEisenhowerInDrawer = preference?.showEisenhowerInDrawer ?? true;
    this.showAnniversaryInDrawer = preference?.showAnniversaryInDrawer ?? true;
    this.showDiaryCardInTaskList = preference?.showDiaryCardInTaskList ?? true;
  }

  /** A new value may come from another device. */
  onPreferenceUpdated(preference?: FeaturePreference | null): void {
    if (preference) this.initialize(preference);
  }
}

export const featureConfigStore = new FeatureConfigStore();
