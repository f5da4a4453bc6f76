// Draws the pop-up menus. The shell mounts it once, within the user's stores.
import { useEffect, useState } from 'react';
import { floatingManager, type FloatingRequest } from './floatingManager.ts';
import { VKFloatingView } from './VKFloatingView.tsx';

interface View {
  id: string;
  /** A menu that replaces another of its id is a new one. */
  serial: number;
  request: FloatingRequest;
  isShown: boolean;
}

export function FloatingViews() {
  const [views, setViews] = useState<readonly View[]>([]);

  useEffect(() => {
    let count = 0;
    floatingManager.setPortalRef({
      add(id, request) {
        const view = { id, serial: ++count, request, isShown: true };
        setViews((views) => [...views.filter((other) => other.id !== id), view]);
      },
      remove(id) {
        setViews((views) => views.map((view) => (view.id === id ? { ...view, isShown: false } : view)));
      },
    });
    return () => floatingManager.setPortalRef(null);
  }, []);

  return views.map(({ id, serial, request, isShown }) => (
    <VKFloatingView
      key={serial}
      request={request}
      isShown={isShown}
      onClose={() => floatingManager.hide(id)}
      onGone={() => setViews((views) => views.filter((view) => view.serial !== serial))}
    />
  ));
}
