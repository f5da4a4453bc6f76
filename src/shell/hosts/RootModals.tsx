// The one place where everything is drawn that any code can ask for: dialogs, sheets and menus.
import { GlobalConst } from '#core/shared/GlobalConst.ts';
import { FloatingViews } from '#ui/menus/FloatingViews.tsx';
import { VKBottomModal, VKBottomSheetModal } from '#services/dialogs/VKBottomSheetModal.tsx';
import { VKCustomDialog, VKDialog } from '#services/dialogs/VKDialog.tsx';
import { HomeModal } from '#taskedit/create/HomeModal.tsx';
import { LevelListModalContainer } from '#taskedit/levels/LevelListModalContainer.tsx';
import { DateSheetModal } from '#taskedit/schedule/DateSheetModal.tsx';
import { TagModalContainer } from '#taskedit/tags/TagModalContainer.tsx';
import { ImageCropperModal } from '#ui/media/cropper/ImageCropperModal.tsx';
import { SyncUpgradeDialog } from '#ui/sync/SyncUpgradeDialog.tsx';
import { CategoryListModalContainer } from './CategoryListModalContainer.tsx';
import { TaskListModal } from './TaskListModal.tsx';
import { TestButtons } from './TestButtons.tsx';

/**
 * Takes no props and passes none: each entry finds out for itself what to show, as TaskListModal
 * does from its store. The entries stay mounted while they show nothing, since a store can open a
 * sheet only after the sheet has attached its ref. Where stacking is otherwise equal, later
 * siblings paint over earlier ones, so the order matters when two overlap. This component is no
 * observer, so a change of showTestModal takes effect at its next render.
 */
export const RootModals = () => (
  <>
    {GlobalConst.showTestModal && <TestButtons />}
    <HomeModal />
    <VKBottomSheetModal />
    <TaskListModal />
    <VKBottomModal />
    <VKDialog />
    <VKCustomDialog />
    <CategoryListModalContainer />
    <LevelListModalContainer />
    <DateSheetModal />
    <TagModalContainer />
    <ImageCropperModal />
    <SyncUpgradeDialog />
    <FloatingViews />
  </>
);
