// How much of everything one user may have.

/** Pictures sent to the object storage on one day. */
export const MAX_USES_PER_DAY = 299;
/** Pictures of one task or one journal entry. */
export const MAX_SIGNLE_TASK_UPLOAD_CNT = 30;
export const MAX_DIARY_UPLOAD_CNT = 9;
/** Themes of the user's own. */
export const MAX_USES_THEME = 99;

export const getTaskUploadLimitCnt = (): number => MAX_SIGNLE_TASK_UPLOAD_CNT;

/** Whether a task or journal entry with so many pictures may take another. */
export const checkTaskUploadUsage = (count: number): boolean => count < MAX_SIGNLE_TASK_UPLOAD_CNT;
