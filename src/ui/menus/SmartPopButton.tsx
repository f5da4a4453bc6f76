// A button that opens a menu or a tip beside itself, on the side where there is room.
import { measureInWindow, type Frame } from '#platform/screen/measureInWindow.ts';
import { viewport } from '#platform/screen/viewport.ts';
import { floatingManager, type FloatingRequest } from '#shell/services/floatingManager.ts';
import { PressableOpacity, type PressableOpacityProps } from '#ui/controls/PressableOpacity.tsx';
import { PositionStrategies, type PositionStrategy } from './PositionStrategies.ts';

interface SmartPopButtonProps extends PressableOpacityProps, Pick<FloatingRequest, 'offsetX' | 'offsetY'> {
  strategy?: keyof typeof PositionStrategies | PositionStrategy;
  renderPopView: FloatingRequest['renderContent'];
}

/** Layout pixels that a menu stays away from the upper and lower edge of the window, before its own offset. */
const EDGE = 8;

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
