// What happened to tasks, told after the commit that made it so.
import { AppLogger } from '#core/diagnostics/Logger.ts';

export type TaskEvent =
  | { type: 'created'; taskId: string }
  | { type: 'updated'; taskId: string; fields: readonly string[] }
  | {
      type: 'statusChanged';
      taskId: string;
      /** null when the task had none. */
      from: number | null;
      to: number;
      /** Only there when the change is one of many: then nothing sounds or shakes. */
      batch?: true;
    }
  /** Empty for an occurrence that was never stored. */
  | { type: 'deleted'; taskIds: readonly string[] };

type Listener = (event: TaskEvent) => void;

const listeners = new Set<Listener>();

export const taskEvents = {
  /** Gives back the function that ends the listening. */
  on(listener: Listener): () => void {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  },

  emit(event: TaskEvent): void {
    for (const listener of listeners) {
      try {
        listener(event);
      } catch (error) {
        AppLogger.warn('【taskEvents】监听器出错', event.type, error);
      }
    }
  },
};
