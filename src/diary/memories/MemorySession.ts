// The memories that came on one visit to the memory screen: the next one, and the way back through those before.
import { makeAutoObservable, observableRef, runInAction } from 'mobx';
import { buildWeightContext, type MemorySource, type MemoryTip, pickWeightedRandom } from './memoryDraw.ts';
import { getLastShownMap, markDiaryShown, type ShownMap } from './shownMap.ts';

interface HistoryItem {
  id: string;
  tip: MemoryTip | null;
}

export class MemorySession {
  /** The first memory has been chosen, or there is none. */
  ready = false;
  private history: readonly HistoryItem[] = [];
  private cursor = -1;
  /** With the showings since the screen opened, whether they could be stored or not. */
  private shown: ShownMap = {};
  private readonly userId: string;

  constructor(userId: string) {
    this.userId = userId;
    makeAutoObservable<this, 'history' | 'shown' | 'userId'>(this, {
      history: observableRef,
      shown: false,
      userId: false,
    });
  }

  get current(): HistoryItem | null {
    return this.history[this.cursor] ?? null;
  }

  get canGoBack(): boolean {
    return this.cursor > 0;
  }

  /** With that page if it can be shown, else with one by chance. Gives back the function that drops a start under way. */
  begin(candidates: readonly MemorySource[], startId?: string): () => void {
    let isDropped = false;
    void getLastShownMap(this.userId).then((shown) => {
      if (isDropped) return;
      runInAction(() => {
        this.shown = shown;
        const start = candidates.some(({ id }) => id === startId) ? { id: startId!, tip: null } : null;
        const first = start ?? this.pick(candidates);
        if (first) this.show(first);
        this.ready = true;
      });
    });
    return () => {
      isDropped = true;
    };
  }

  drawAgain(candidates: readonly MemorySource[]): 'ok' | 'no_candidate' {
    const next = this.pick(candidates);
    if (!next) return 'no_candidate';
    this.show(next);
    return 'ok';
  }

  goBack(): void {
    this.cursor = Math.max(0, this.cursor - 1);
  }

  private pick(candidates: readonly MemorySource[]): HistoryItem | null {
    return pickWeightedRandom(candidates, buildWeightContext(candidates, this.shown), this.current?.id);
  }

  /** What was gone back from is dropped. */
  private show({ id, tip }: HistoryItem): void {
    this.history = [...this.history.slice(0, this.cursor + 1), { id, tip }];
    this.cursor += 1;
    this.shown = { ...this.shown, [id]: Date.now() };
    void markDiaryShown(this.userId, id);
  }
}
