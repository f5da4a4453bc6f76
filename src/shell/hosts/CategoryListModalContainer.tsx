// The list picker in its sheet, and the sheet over it that names a new list.
import { observer } from 'mobx-react-lite';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { CategoryListHeader, CategoryListModal } from '#lists/CategoryListModal.tsx';
import { useStores } from '#services/useStores.ts';
import { CommonTrueSheet } from '#ui/overlays/CommonTrueSheet.tsx';
import { EasyTaskListModalHost } from '#ui/overlays/EasyTaskListModalHost.tsx';

/**
 * Kept outside the component so that the sheet gets the same array at each render and sees no
 * change where there is none.
 */
const DETENTS = [0.8];

/**
 * The store's request fills both the header and the body. Without one the sheet stays mounted but
 * empty, because the store reaches it through the attached ref and needs it there before the first
 * request comes.
 */
export const CategoryListModalContainer = observer(function CategoryListModalContainer() {
  const { categoryListStore } = useStores();
  const { request } = categoryListStore;
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  // The host for naming a list is a sibling after the sheet, not a child of it, so it doesn't
  // depend on a request being there.
  return (
    <>
      <CommonTrueSheet
        ref={categoryListStore.attach}
        label="选择清单"
        detents={DETENTS}
        header={request && <CategoryListHeader {...request} />}
        contentContainerStyle={{ paddingBottom: insetBottom }}
      >
        {request && <CategoryListModal {...request} />}
      </CommonTrueSheet>
      <EasyTaskListModalHost />
    </>
  );
});
