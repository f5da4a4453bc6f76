// When a task or an anniversary rings.
import type { Mixed } from '#platform/objectdb/schema.ts';

export interface ReminderConfig {
  type?: number;
  data?: Mixed;
  time?: Mixed;
  title?: string | null;
  reminderDate?: Date | null;
}
