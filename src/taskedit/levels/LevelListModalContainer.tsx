// The level picker in its sheet. The shell mounts it once.
import { observer } from 'mobx-react-lite';
import { MARGIN_16 } from '#core/constants.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { CommonTrueSheet } from '#ui/overlays/CommonTrueSheet.tsx';
import { LevelListModal } from './LevelListModal.tsx';
import { levelStore } from './levelStore.ts';

export const LevelListModalContainer = observer(function LevelListModalContainer() {
  // Without a request the sheet stays mounted but empty, so `levelStore` keeps its handle.
  const { request } = levelStore;
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  return (
    <CommonTrueSheet
      ref={levelStore.attach}
      label={request?.type === 'EISENHOWER' ? '四象限' : '优先级'}
      contentContainerStyle={{ paddingBottom: insetBottom + MARGIN_16 }}
    >
      {request && (
        <LevelListModal
          selectedLevel={request.level}
          type={request.type}
          onPressItem={(level) => {
            // `request` is held from the render, so its callback can still be called whatever
            // `hide` does to the store. The hiding isn't awaited: the caller gets the level within
            // the same press.
            void levelStore.hide();
            request.onPressItem(level);
          }}
        />
      )}
    </CommonTrueSheet>
  );
});
