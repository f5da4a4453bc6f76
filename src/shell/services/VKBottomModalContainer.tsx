// Shows the bottom sheet with any content of the user's stores. The shell mounts it once.
import { observer } from 'mobx-react-lite';
import { VKBottomModal } from '#ui/overlays/VKBottomModal.tsx';
import { useStores } from './useStores.ts';

export const VKBottomModalContainer = observer(function VKBottomModalContainer() {
  const { bottomModalStore } = useStores();
  const { renderContent, contentHeight, modalProps } = bottomModalStore.content ?? {};
  return (
    <VKBottomModal
      {...modalProps}
      ref={(handle) => {
        bottomModalStore.ref = handle;
      }}
      renderContent={() => renderContent?.()}
      customContentHeight={contentHeight}
    />
  );
});
