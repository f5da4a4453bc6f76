// The sheet in which the user chooses the page that the app starts with.
import { observer } from 'mobx-react-lite';
import { savePreference } from '#core/records/preferenceDocs.ts';
import { usePref } from '#core/screen/useQuery.ts';
import { FIRST_PAGE_MAP, type FirstPage } from '#settings/FIRST_PAGE_MAP.ts';
import type { BottomModalStore } from '#services/dialogs/BottomSheetStore.ts';
import { useStores } from '#services/useStores.ts';
import { SelectCell } from '#ui/controls/SelectCell.tsx';
import { HeaderModal } from '#ui/overlays/HeaderModal.tsx';
import { showToastSuccess } from '#ui/overlays/showToast.ts';

export const showFirstPageSheet = (bottomModalStore: BottomModalStore): void =>
  bottomModalStore.show({
    contentHeight: ['50%'],
    modalProps: { label: '启动显示页面' },
    renderContent: () => <SetFirstPageModal />,
  });

function choose(firstPage: string): void {
  if (savePreference({ firstPage })) showToastSuccess({ text1: '设置成功,下次启动生效' });
}

/** The title leaves room for the button at either side, and is smaller on a phone that is too narrow for it. */
const FITTING = { padding: '0 56px', fontSize: 'min(16px, (100vw - 112px) / 13)' };

const SetFirstPageModal = observer(function SetFirstPageModal() {
  const { bottomModalStore } = useStores();
  const firstPage = usePref()?.firstPage ?? 'Home';
  return (
    <>
      <HeaderModal
        title="选择首次进入app显示的页面"
        titleStyle={FITTING}
        right="关闭"
        rightStyle={{ color: 'var(--sub-title)' }}
        onPressRight={() => void bottomModalStore.hide()}
      />
      {Object.keys(FIRST_PAGE_MAP).map((page) => (
        <SelectCell
          key={page}
          title={FIRST_PAGE_MAP[page as FirstPage]}
          isSelected={page === firstPage}
          onPress={() => choose(page)}
        />
      ))}
    </>
  );
});
