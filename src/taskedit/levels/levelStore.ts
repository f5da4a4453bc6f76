// The one picker of a task's level, for every screen that lets the user choose one.
import type { LevelVocabulary } from '#tasklist/levelVocabulary.ts';
import { SheetStore } from '#ui/overlays/SheetStore.ts';

interface LevelRequest {
  /** The level to mark as chosen, if there is one. */
  level?: number | null;
  type?: LevelVocabulary;
  onPressItem: (level: number) => void;
}

export const levelStore = new SheetStore<LevelRequest>();
