// Buttons that open a menu or a tip beside themselves.
import type { ComponentProps, ReactNode } from 'react';
import { VKFloatingViewPosition } from '#core/constants.ts';
import { type Frame, measureInWindow } from '#platform/screen/window/measureInWindow.ts';
import { viewport } from '#platform/screen/window/viewport.ts';
import { PressableOpacity, type PressableOpacityProps } from '#ui/controls/PressableOpacity.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { floatingManager, type FloatingRequest } from './floatingManager.ts';

/** At which corner of a button its menu opens. */
type PositionStrategy = (button: Frame) => VKFloatingViewPosition;

const { LEFT_TOP, LEFT_BOTTOM, RIGHT_TOP, RIGHT_BOTTOM } = VKFloatingViewPosition;

const isInUpperHalf = ({ y, height }: Frame) => y + height / 2 < viewport.window.current().height / 2;
const isInLeftHalf = ({ x, width }: Frame) => x + width / 2 < viewport.window.current().width / 2;

const smartLeft: PositionStrategy = (button) => (isInUpperHalf(button) ? LEFT_TOP : LEFT_BOTTOM);
const smartRight: PositionStrategy = (button) => (isInUpperHalf(button) ? RIGHT_TOP : RIGHT_BOTTOM);

/** Each lets the menu grow towards the middle of the window. */
const PositionStrategies = {
  smartLeft,
  smartRight,
  auto: (button) => (isInLeftHalf(button) ? smartRight(button) : smartLeft(button)),
} satisfies Record<string, PositionStrategy>;

interface SmartPopButtonProps extends PressableOpacityProps, Pick<FloatingRequest, 'offsetX' | 'offsetY'> {
  strategy?: keyof typeof PositionStrategies | PositionStrategy;
  renderPopView: FloatingRequest['renderContent'];
}

/** Layout pixels that a menu stays away from the upper and lower edge of the window, before its own offset. */
const EDGE = 8;

/** Opens its menu on the side where there is room. */
export function SmartPopButton({
  strategy = 'smartLeft',
  offsetX = 0,
  offsetY = 4,
  renderPopView,
  onPress,
  ...button
}: SmartPopButtonProps) {
  const choosePosition = typeof strategy === 'string' ? PositionStrategies[strategy] : strategy;
  return (
    <PressableOpacity
      aria-haspopup="menu"
      {...button}
      onPress={(event) => {
        const place = measureInWindow(event.currentTarget);
        if (!place) return;
        onPress?.(event);
        floatingManager.show({
          from: partInSight(place),
          position: choosePosition(place),
          offsetX,
          offsetY,
          renderContent: renderPopView,
        });
      }}
    />
  );
}

/** A button that is half scrolled away would open its menu half outside the window. */
function partInSight({ x, y, width, height }: Frame): Frame {
  const top = Math.max(EDGE, y);
  const bottom = Math.min(viewport.window.current().height - EDGE, y + height);
  return { x, y: top, width, height: bottom - top };
}

interface PopButtonProps extends Omit<ComponentProps<typeof SmartPopButton>, 'strategy'> {
  position?: VKFloatingViewPosition;
}

/** Opens its menu at a given corner. */
export const PopButton = ({
  position = VKFloatingViewPosition.BOTTOM_LEFT,
  offsetY = 0,
  ...button
}: PopButtonProps) => <SmartPopButton {...button} strategy={() => position} offsetY={offsetY} />;

interface BarMenuButtonProps extends Pick<PopButtonProps, 'renderPopView'> {
  /** Over the dots, such as a badge. */
  children?: ReactNode;
}

/** The three dots at the right end of a top bar. */
export const BarMenuButton = ({ renderPopView, children }: BarMenuButtonProps) => (
  <PopButton
    className="icon-button flush"
    aria-label="更多"
    position={VKFloatingViewPosition.BOTTOM_RIGHT}
    offsetX={-10}
    offsetY={4}
    renderPopView={renderPopView}
  >
    <IconFont name="icon_more" size={28} />
    {children}
  </PopButton>
);
