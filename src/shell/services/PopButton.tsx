// A button that opens a pop-up menu at a given corner of itself.
import type { ComponentProps } from 'react';
import { VKFloatingViewPosition } from '#core/VKFloatingViewPosition.ts';
import { SmartPopButton } from '#ui/menus/SmartPopButton.tsx';

interface PopButtonProps extends Omit<ComponentProps<typeof SmartPopButton>, 'strategy'> {
  position?: VKFloatingViewPosition;
}

export const PopButton = ({
  position = VKFloatingViewPosition.BOTTOM_LEFT,
  offsetY = 0,
  ...button
}: PopButtonProps) => <SmartPopButton {...button} strategy={() => position} offsetY={offsetY} />;
