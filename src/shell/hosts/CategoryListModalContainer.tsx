// The list picker in its sheet, and the sheet over it that names a new list.
import { observer } from 'mobx-react-lite';
import { NotYetBuilt } from '#shell/navigation/UnbuiltPage.tsx';
import { useStores } from '#shell/services/useStores.ts';
import { CommonTrueSheet } from '#ui/overlays/CommonTrueSheet.tsx';
import { EasyTaskListModalHost } from '#ui/overlays/EasyTaskListModalHost.tsx';

const DETENTS = [0.8];

export const CategoryListModalContainer = observer(function CategoryListModalContainer() {
  const { categoryListStore } = useStores();
  return (
    <>
      <CommonTrueSheet
        mRef={(handle) => {
          categoryListStore.ref = handle;
        }}
        label="选择清单"
        detents={DETENTS}
        onDismiss={() => categoryListStore.handleDidDismiss()}
      >
        <NotYetBuilt />
      </CommonTrueSheet>
      <EasyTaskListModalHost />
    </>
  );
});
