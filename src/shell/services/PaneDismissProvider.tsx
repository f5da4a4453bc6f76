// Stands around the pages of a pane that opens beside a list, and lets the lowest of them close it.
import type { ReactNode } from 'react';
import { PaneDismissContext } from './usePaneDismiss.ts';

interface PaneDismissProviderProps {
  onDismiss: () => void;
  children: ReactNode;
}

export const PaneDismissProvider = ({ onDismiss, children }: PaneDismissProviderProps) => (
  <PaneDismissContext value={onDismiss}>{children}</PaneDismissContext>
);
