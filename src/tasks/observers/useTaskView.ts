// Follows tasks in a component for as long as its screen is the focused one.
import { useCallback, useMemo, useSyncExternalStore } from 'react';
import { useDatabase } from '#platform/objectdb/useDatabase.ts';
import { TaskView, type ReadTasks } from './TaskView.ts';

/** `subject`: see `TaskView.show`. */
export function useTaskView<Value>(read: ReadTasks<Value>, isFocused: boolean, subject?: string): Value {
  const database = useDatabase();
  const view = useMemo(() => new TaskView<Value>(database), [database]);
  const subscribe = useCallback(
    (onChange: () => void) => (isFocused ? view.subscribe(onChange) : () => {}),
    [view, isFocused],
  );
  return useSyncExternalStore(subscribe, () => view.show(read, isFocused, subject));
}
