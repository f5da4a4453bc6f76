// The two sheets of a list: one manages the list, over it opens the one for its sub-lists.
import { useContext, useEffect, useEffectEvent, useRef, type ReactNode, type RefObject } from 'react';
import { NAV_BAR_HEIGHT } from '#core/constants.ts';
import { queryEasyTaskListDoc, updateEasyTaskListDoc } from '#core/records/taskListDocs.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import type { SheetHandle } from '#platform/screen/layers/Sheet.tsx';
import { useWindowSize } from '#platform/screen/window/viewport.ts';
import {
  CommonTrueSheet,
  TRUE_SHEET_CONTENT_TOP_INSET,
  TrueSheetPresentationContext,
} from '#ui/overlays/CommonTrueSheet.tsx';
import { HeaderModal } from '#ui/overlays/HeaderModal.tsx';
import { showToastError } from '#ui/overlays/showToast.ts';
import { GroupManagerHeader, GroupManagerView } from './GroupManagerView.tsx';
import { TaskCategoryActionFooter } from './TaskCategoryActionFooter.tsx';
import { TaskCategoryActionModal } from './TaskCategoryActionModal.tsx';

export interface SubModalRefs {
  groupMgrRef: RefObject<SheetHandle | null>;
  categoryActionModalRef: RefObject<SheetHandle | null>;
}

/** For the page of a list, which opens its sheets by them. */
export const useSubModalRefs = (): SubModalRefs => ({
  groupMgrRef: useRef(null),
  categoryActionModalRef: useRef(null),
});

interface SubListModalsProps {
  eid: string;
  modalRefs: SubModalRefs;
  /** Opens the manage-list sheet each time it becomes true. */
  initShowActionModal?: boolean;
  onActionModalShown?: () => void;
}

/** Of the window. */
const PART = 0.8;
const DETENTS = [PART];

export function SubListModals({
  eid,
  modalRefs,
  initShowActionModal = false,
  onActionModalShown,
}: SubListModalsProps) {
  const openOnArrival = useEffectEvent(() => {
    void modalRefs.categoryActionModalRef.current?.present();
    onActionModalShown?.();
  });
  useEffect(() => {
    if (initShowActionModal) openOnArrival();
  }, [initShowActionModal]);
  const roomBelowHeader = PART * useWindowSize().height - TRUE_SHEET_CONTENT_TOP_INSET - NAV_BAR_HEIGHT;
  return (
    <>
      <CommonTrueSheet
        ref={modalRefs.categoryActionModalRef}
        label="管理清单"
        detents={DETENTS}
        header={<HeaderModal title="管理清单" />}
        footer={<TaskCategoryActionFooter eid={eid} />}
      >
        <WhileOpen>
          <TaskCategoryActionModal
            eid={eid}
            modalRefs={modalRefs}
            onEditText={(title) => rename(eid, title)}
          />
        </WhileOpen>
      </CommonTrueSheet>
      <CommonTrueSheet
        ref={modalRefs.groupMgrRef}
        label="子类管理"
        detents={DETENTS}
        header={<GroupManagerHeader eid={eid} />}
      >
        <WhileOpen>
          <GroupManagerView eid={eid} height={roomBelowHeader} />
        </WhileOpen>
      </CommonTrueSheet>
    </>
  );
}

/** A sheet keeps its content; this one must not show again what was typed or open in it the last time. */
const WhileOpen = ({ children }: { children: ReactNode }) =>
  useContext(TrueSheetPresentationContext) > 0 && children;

function rename(eid: string, title: string): boolean {
  const list = queryEasyTaskListDoc(eid);
  if (!list) {
    showToastError({ text1: '清单不存在' });
    return false;
  }
  if (list.title !== title) currentOwner().realm.write(() => updateEasyTaskListDoc(list, { title }));
  return true;
}
