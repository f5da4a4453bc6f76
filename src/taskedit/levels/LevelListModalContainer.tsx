// The level picker in its sheet. The shell mounts it once.
import { observer } from 'mobx-react-lite';
import { MARGIN_16 } from '#core/constants.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { CommonTrueSheet } from '#ui/overlays/CommonTrueSheet.tsx';
import { LevelListModal } from './LevelListModal.tsx';
import { levelStore } from './levelStore.ts';

export const LevelListModalContainer = observer(function LevelListModalContainer() {
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  return (
    <CommonTrueSheet
      mRef={(handle) => {
        levelStore.modalRef = handle;
      }}
      label={levelStore.type === 'EISENHOWER' ? '四象限' : '优先级'}
      contentContainerStyle={{ paddingBottom: insetBottom + MARGIN_16 }}
    >
      <LevelListModal
        selectedLevel={levelStore.selectedLevel}
        type={levelStore.type}
        onPressItem={(level) => {
          levelStore.hide();
          levelStore.onPressItem?.(level);
        }}
      />
    </CommonTrueSheet>
  );
});
