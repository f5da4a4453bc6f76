// The steps of a full sync that its progress pill shows.

export const SyncUpgradeStep = { UPLOADING_DATA: 0, DOWNLOADING_DATA: 1, COMPLETED: 2 } as const;
export type SyncUpgradeStep = (typeof SyncUpgradeStep)[keyof typeof SyncUpgradeStep];
