// The one picker of a task's level, for every screen that lets the user choose one.
import { makeAutoObservable, runInAction } from 'mobx';
import type { LevelVocabulary } from '#tasklist/levelVocabulary.ts';
import type { TrueSheetHandle } from '#ui/overlays/sheetHandle.ts';

interface LevelRequest {
  /** The level to mark as chosen, if there is one. */
  level?: number | null;
  onPressItem: (level: number) => void;
  type?: LevelVocabulary;
}

class LevelStore {
  selectedLevel: number | null = 0;
  type: LevelVocabulary = 'LEVEL';
  onPressItem: ((level: number) => void) | undefined = undefined;
  /** Lent by the picker while it is there. */
  modalRef: TrueSheetHandle | null = null;

  constructor() {
    makeAutoObservable(this, { onPressItem: false, modalRef: false });
  }

  showLevel({ level = null, onPressItem, type = 'LEVEL' }: LevelRequest): void {
    void this.modalRef?.present(() =>
      runInAction(() => {
        this.selectedLevel = level;
        this.onPressItem = onPressItem;
        this.type = type;
      }),
    );
  }

  hide(): void {
    void this.modalRef?.dismiss();
  }
}

export const levelStore = new LevelStore();
