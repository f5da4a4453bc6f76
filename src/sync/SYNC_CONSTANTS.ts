// Fixed measures of the engine, and the classes that it downloads.

export const SYNC_CONSTANTS = {
  /** Records in one upload. */
  MAX_BATCH_SIZE: 100,
  /** Bytes of their texts: the less, the less is lost when a slow line breaks. A longer record goes by itself. */
  MAX_BATCH_BYTES: 900_000,
} as const;

/** What a download asks for by class. Lists and their members come with each list. */
export const DOWNLOAD_MODEL_LIST = [
  'User',
  'Tag',
  'TaskV1',
  'Note',
  'RecurringTaskV1',
  'Preference',
  'Emotion',
  'EmotionItem',
  'Anniversary',
  'Suggestion',
  'ListNotification',
  'Theme',
  'Holiday',
  'userData',
  'RecurringTaskDateRecord',
  'Diary',
] as const;
