// What a picture belongs to. It decides where the object storage keeps it.

export const UploadType = { task: 0, suggestion: 1, note: 2, themeBgPhone: 3, diary: 4 } as const;
export type UploadType = (typeof UploadType)[keyof typeof UploadType];

const UNITS: Record<UploadType, string> = {
  [UploadType.task]: 'task',
  [UploadType.suggestion]: 'suggestion',
  [UploadType.note]: 'noteAtta',
  [UploadType.themeBgPhone]: 'themePhone',
  [UploadType.diary]: 'diary',
};

/** The first part of an object's key. */
export const makeUnit = (type: UploadType): string => UNITS[type];
