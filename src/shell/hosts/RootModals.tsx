// The one place where dialogs, sheets and menus are drawn that any code can ask for.
import { FloatingViews } from '#shell/services/FloatingViews.tsx';
import { VKBottomModalContainer } from '#shell/services/VKBottomModalContainer.tsx';
import { VKBottomSheetModal } from '#shell/services/VKBottomSheetModal.tsx';
import { VKCustomDialog } from '#shell/services/VKCustomDialog.tsx';
import { VKDialog } from '#shell/services/VKDialog.tsx';
import { SyncUpgradeDialog } from '#ui/lists/SyncUpgradeDialog.tsx';
import { EasyTaskListModalHost } from '#ui/overlays/EasyTaskListModalHost.tsx';

export const RootModals = () => (
  <>
    <VKBottomSheetModal />
    <VKBottomModalContainer />
    <VKDialog />
    <VKCustomDialog />
    <EasyTaskListModalHost />
    <SyncUpgradeDialog />
    <FloatingViews />
  </>
);
