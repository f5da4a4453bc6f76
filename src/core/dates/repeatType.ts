// How a task repeats, as tasks and rules store it.
export const RepeatType = {
  None: 0,
  Daily: 1,
  Weekly: 2,
  Monthly: 3,
  Yearly: 4,
  Workday: 5,
  Ebbinghaus: 6,
  Custom: 99,
} as const;
export type RepeatType = (typeof RepeatType)[keyof typeof RepeatType];
