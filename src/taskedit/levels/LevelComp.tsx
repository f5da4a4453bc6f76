// A task's priority as a word in its colour.
import type { CSSProperties } from 'react';
import { useLevelColor, useLevelTitle } from '#tasklist/levelVocabulary.ts';

interface LevelCompProps {
  level: number | null | undefined;
  textStyle?: CSSProperties;
}

export const LevelComp = ({ level, textStyle }: LevelCompProps) => (
  <span style={{ color: useLevelColor(level), ...textStyle }}>{useLevelTitle(level)}</span>
);
