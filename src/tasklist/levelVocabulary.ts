// The words and colours of a task's level: read as a priority, as a quadrant, and as the ring of its status mark.

type LevelNumber = number | null | undefined;

/** "EISENHOWER": quadrants of importance and urgency. "LEVEL": priorities. */
export type LevelVocabulary = 'EISENHOWER' | 'LEVEL';

interface Level {
  quadrant: string;
  /** One character each, no Latin letters. */
  numeral: string;
  quadrantColor: string;
  priority: string;
  priorityColor: string;
  ringColor: string;
}

const LEVELS: readonly Level[] = [
  {
    quadrant: '不重要不紧急',
    numeral: 'Ⅳ',
    quadrantColor: 'var(--green)',
    priority: '无优先级',
    priorityColor: 'var(--sub-title)',
    ringColor: 'var(--mid-gray)',
  },
  {
    quadrant: '不重要但紧急',
    numeral: 'Ⅲ',
    quadrantColor: 'var(--blue)',
    priority: '低优先级',
    priorityColor: 'var(--blue)',
    ringColor: 'var(--blue)',
  },
  {
    quadrant: '重要不紧急',
    numeral: 'Ⅱ',
    quadrantColor: 'var(--tips)',
    priority: '中优先级',
    priorityColor: 'var(--tips)',
    ringColor: 'var(--tips)',
  },
  {
    quadrant: '重要且紧急',
    numeral: 'Ⅰ',
    quadrantColor: 'var(--warn)',
    priority: '高优先级',
    priorityColor: 'var(--warn)',
    ringColor: 'var(--warn)',
  },
];

const find = (level: LevelNumber): Level | undefined => LEVELS[level ?? -1];

export const useLevelTitle = (level: LevelNumber): string => find(level)?.priority ?? '';

export const useLevelColor = (level: LevelNumber): string | undefined => find(level)?.priorityColor;

export const useEisenhowerTitle = (level: LevelNumber): string => find(level)?.quadrant ?? '';

export const useEisenhowerGreekNumber = (level: LevelNumber): string | undefined => find(level)?.numeral;

export const useEisenhowerColor = (
  level: LevelNumber,
  type: LevelVocabulary = 'EISENHOWER',
): string | undefined => find(level)?.[type === 'EISENHOWER' ? 'quadrantColor' : 'priorityColor'];

export const useEisenhowerColorTaskStatus = (level: LevelNumber): string | undefined =>
  find(level)?.ringColor;
