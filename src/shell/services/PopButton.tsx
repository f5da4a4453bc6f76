// A button that opens a pop-up menu beside itself.
import type { ComponentProps, ReactNode } from 'react';
import { VKFloatingViewPosition } from '#core/VKFloatingViewPosition.ts';
import { measureInWindow } from '#platform/screen/measureInWindow.ts';
import { floatingManager, type FloatingRequest } from './floatingManager.ts';

interface PopButtonProps
  extends
    Omit<ComponentProps<'button'>, 'onClick'>,
    Partial<Omit<FloatingRequest, 'from' | 'renderContent'>> {
  renderPopView: () => ReactNode;
}

export function PopButton({
  position = VKFloatingViewPosition.BOTTOM_LEFT,
  offsetX,
  offsetY,
  renderPopView,
  ...button
}: PopButtonProps) {
  return (
    <button
      type="button"
      aria-haspopup="menu"
      {...button}
      onClick={({ currentTarget }) => {
        const from = measureInWindow(currentTarget);
        if (from) floatingManager.show({ from, position, offsetX, offsetY, renderContent: renderPopView });
      }}
    />
  );
}
