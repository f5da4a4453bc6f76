// The floating add button at the lower right of a pane.
import { DraggableBox } from './DraggableBox.tsx';
import { usePaneSize } from './PaneSizeProvider.tsx';

interface BottomDraggableBoxProps {
  onPress: () => void;
  /** Of the element that holds the button. */
  height: number;
  /** Free below the button, always: a bar may stand there, behind which nobody could reach it. */
  bottom?: number;
  accessibilityLabel?: string;
}

/** Layout pixels. */
const SIZE = 50;
const RIGHT = 16;

export function BottomDraggableBox({
  onPress,
  height,
  bottom = 60,
  accessibilityLabel = '添加任务',
}: BottomDraggableBoxProps) {
  const { width } = usePaneSize();
  return (
    <DraggableBox
      initFrame={{ x: width - SIZE - RIGHT, y: height - SIZE - bottom, width: SIZE, height: SIZE }}
      safeFrame={{ x: 0, y: 0, width, height: height - bottom }}
      onPress={onPress}
      testID="create-task-fab"
      accessibilityLabel={accessibilityLabel}
    />
  );
}
