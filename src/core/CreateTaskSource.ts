// Where the quick create sheet was opened from. It chooses the words for the priorities.
export const CreateTaskSource = {
  /** The lists and views. */
  HOME: 'home',
  /** The four-quadrant view. */
  EISENHOWER: 'eisenhower',
} as const;
export type CreateTaskSource = (typeof CreateTaskSource)[keyof typeof CreateTaskSource];
