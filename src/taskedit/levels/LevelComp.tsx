// A task's priority as a word in its colour.
import { useLevelColor, useLevelTitle } from '#tasklist/levelVocabulary.ts';

interface LevelCompProps {
  level: number | null | undefined;
}

export const LevelComp = ({ level }: LevelCompProps) => (
  <span style={{ color: useLevelColor(level) }}>{useLevelTitle(level)}</span>
);
