// Stores that screens reach through the store context although other subsystems own them: no more than those screens need.

export interface DiaryLockStore {
  /** No word of the diary may be in the page. */
  readonly isLocked: boolean;
}

export interface FeatureConfigStore {
  readonly showEisenhowerInDrawer: boolean;
  readonly showAnniversaryInDrawer: boolean;
  readonly showDiaryCardInTaskList: boolean;
}
