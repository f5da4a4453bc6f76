// The classes that devices write, in the order in which they are sent. All others are the server's.

export const UPLOAD_MODEL_LIST = [
  'User',
  'Tag',
  'TaskV1',
  'Note',
  'RecurringTaskDateRecord',
  'RecurringTaskV1',
  'Preference',
  'Anniversary',
  'Suggestion',
  'ListNotification',
  'Theme',
  'TaskCategory',
  'Diary',
] as const;
