// What developer mode lays over the app: a sync at any time, and the way to the test page and back.
import { useImpersonating } from '#account/useImpersonating.ts';
import { useWindowSize } from '#platform/screen/window/viewport.ts';
import { rootNavigation } from '#services/RootRoutes.ts';
import { syncHandler } from '#sync/syncHandler.ts';
import { DraggableBox } from '#ui/controls/DraggableBox.tsx';
import css from './TestButtons.module.css';

const SIZE = 50;
/** Layout pixels, kept free for the tab bar and what stands over it. */
const BOTTOM_EDGE = 149;

export function TestButtons() {
  const isImpersonating = useImpersonating();
  return (
    <>
      <TestButton text="同步" fromBottom={280} onPress={() => void syncHandler.sync({ forceSync: true })} />
      <TestButton text="TEST" fromBottom={200} isAlert={isImpersonating} onPress={toggleTestPage} />
    </>
  );
}

function toggleTestPage(): void {
  if (rootNavigation.getCurrentRoute()?.name === 'TestPage') rootNavigation.goBack();
  else rootNavigation.navigate('TestPage');
}

interface TestButtonProps {
  text: string;
  fromBottom: number;
  isAlert?: boolean;
  onPress: () => void;
}

function TestButton({ text, fromBottom, isAlert, onPress }: TestButtonProps) {
  const { width, height } = useWindowSize();
  return (
    <DraggableBox
      initFrame={{ x: 10, y: height - fromBottom, width: SIZE, height: SIZE }}
      safeFrame={{ x: 0, y: 0, width, height: height - BOTTOM_EDGE }}
      onPress={onPress}
      renderContent={() => (
        <span className={css.disc} data-alert={isAlert}>
          {text}
        </span>
      )}
    />
  );
}
