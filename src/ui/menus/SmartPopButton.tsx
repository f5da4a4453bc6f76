// A button that opens a menu or a tip beside itself, on the side where there is room.
import { measureInWindow } from '#platform/screen/measureInWindow.ts';
import { floatingManager, type FloatingRequest } from '#shell/services/floatingManager.ts';
import { PressableOpacity, type PressableOpacityProps } from '#ui/controls/PressableOpacity.tsx';
import { PositionStrategies, type PositionStrategy } from './PositionStrategies.ts';

interface SmartPopButtonProps extends PressableOpacityProps, Pick<FloatingRequest, 'offsetX' | 'offsetY'> {
  strategy?: keyof typeof PositionStrategies | PositionStrategy;
  renderPopView: FloatingRequest['renderContent'];
}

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
        const from = measureInWindow(event.currentTarget);
        if (!from) return;
        onPress?.(event);
        const position = choosePosition(from);
        floatingManager.show({ from, position, offsetX, offsetY, renderContent: renderPopView });
      }}
    />
  );
}
