// The one overlay that blocks the screen while the user waits for the server. The shell mounts it once.
import { useEffect, useState } from 'react';
import { Overlay } from '#platform/screen/layers/Overlay.tsx';
import { LoadingView } from './LoadingView.tsx';

interface LoadingOptions {
  showHud?: boolean;
}

let setShown: ((options: LoadingOptions | null) => void) | null = null;

export function Loading() {
  const [shown, set] = useState<LoadingOptions | null>(null);
  useEffect(() => {
    setShown = set;
    return () => {
      setShown = null;
    };
  }, []);
  return (
    <Overlay isShown={shown !== null} isModal>
      <LoadingView showHud={shown?.showHud} />
    </Overlay>
  );
}

/** Calls are not counted: one `hide` ends any number of them. */
Loading.show = (options: LoadingOptions = {}): void => setShown?.(options);
Loading.hide = (): void => setShown?.(null);
