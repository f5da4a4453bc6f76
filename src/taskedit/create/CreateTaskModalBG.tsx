// The touch box of one choice in the quick create sheet.
import type { ReactNode } from 'react';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import css from './CreateTaskModalBG.module.css';

interface CreateTaskModalBGProps {
  testID: string;
  label: string;
  onPress: () => void;
  children: ReactNode;
}

export const CreateTaskModalBG = ({ testID, label, onPress, children }: CreateTaskModalBGProps) => (
  <PressableOpacity className={css.box} data-testid={testID} aria-label={label} onPress={onPress}>
    {children}
  </PressableOpacity>
);
