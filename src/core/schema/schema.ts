// The classes that a user's database is opened with, in this order.
import { Anniversary } from './Anniversary.ts';
import { CustomRepeatInfo } from './CustomRepeatInfo.ts';
import { Diary } from './Diary.ts';
import { Emotion } from './Emotion.ts';
import { EmotionItem } from './EmotionItem.ts';
import { Holiday } from './Holiday.ts';
import { ListMember } from './ListMember.ts';
import { ListNotification } from './ListNotification.ts';
import { Note } from './Note.ts';
import { Preference } from './Preference.ts';
import { RecurringTask } from './RecurringTask.ts';
import { RecurringTaskDateRecord } from './RecurringTaskDateRecord.ts';
import { SubTask } from './SubTask.ts';
import { Suggestion } from './Suggestion.ts';
import { SyncState } from './SyncState.ts';
import { Tag } from './Tag.ts';
import { Task } from './Task.ts';
import { TaskCategory } from './TaskCategory.ts';
import { Theme } from './Theme.ts';
import { User } from './User.ts';
import { UserData } from './UserData.ts';

export const REALM_SCHEMA_VERSION = 13;

export const schema = [
  User,
  Task,
  SubTask,
  Tag,
  Note,
  RecurringTask,
  Preference,
  Emotion,
  EmotionItem,
  Anniversary,
  Suggestion,
  TaskCategory,
  CustomRepeatInfo,
  ListMember,
  ListNotification,
  UserData,
  Theme,
  Holiday,
  Diary,
  SyncState,
  RecurringTaskDateRecord,
] as const;

/** The classes that devices write, in the order in which they are sent. All others are the server's. */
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

/** Bytes of the largest upload that the server takes. A single text may fill it: to read and store more would keep others waiting. */
export const LARGEST_UPLOAD = 3_000_000;
