// Everything that opens over a page, for the gallery: each button opens one of them.
import { VKFloatingViewPosition } from '#core/constants.ts';
import { VKBottomModal, VKBottomSheetModal } from '#services/dialogs/VKBottomSheetModal.tsx';
import { VKCustomDialog, VKDialog } from '#services/dialogs/VKDialog.tsx';
import { useStores } from '#services/useStores.ts';
import { syncUpgradeDialogStore } from '#sync/syncUpgradeDialogStore.ts';
import { floatingManager } from '#ui/menus/floatingManager.ts';
import { FloatingViews } from '#ui/menus/FloatingViews.tsx';
import { PopButton } from '#ui/menus/SmartPopButton.tsx';
import { EasyTaskListModalHost } from '#ui/overlays/EasyTaskListModalHost.tsx';
import { easyTaskListModalStore } from '#ui/overlays/easyTaskListModalStore.ts';
import { HeaderModal } from '#ui/overlays/HeaderModal.tsx';
import { InitLoadingScreen } from '#ui/overlays/InitLoadingScreen.tsx';
import { Loading } from '#ui/overlays/Loading.tsx';
import { showToastError, showToastInfo, showToastSuccess } from '#ui/overlays/showToast.ts';
import { Toaster } from '#ui/overlays/Toaster.tsx';
import { ConnectStateView } from '#ui/sync/showNetErrorDialog.tsx';
import { SyncUpgradeDialog } from '#ui/sync/SyncUpgradeDialog.tsx';
import css from './OverlaysSection.module.css';

export function OverlaysSection() {
  const { dialogStore, customDialogStore, bottomSheetStore, bottomModalStore } = useStores();

  const askToDelete = () =>
    dialogStore.show({
      title: '删除任务',
      detail: '确定要删除「把地板尾款转给王师傅，转完截图留底」吗？',
      cancelText: '取消',
      onPressCancel: () => {},
      sureText: '删除',
      onPressSure: () => showToastSuccess({ text1: '已删除' }),
    });
  const chooseScope = () =>
    bottomSheetStore.show({
      title: '删除周期任务',
      message: '此任务会按周期重复出现',
      actions: [{ title: '仅删除此任务' }, { title: '删除所有任务', destructive: true }],
      onPressIndex: (index) => showToastInfo({ text1: `选择了第${index + 1}项` }),
    });
  const openSheet = () =>
    bottomModalStore.show({
      contentHeight: ['auto'],
      modalProps: { label: '底部面板' },
      renderContent: () => (
        <div className={css.sheet}>
          <HeaderModal title="底部面板" right="收起" onPressRight={() => void bottomModalStore.hide()} />
          <Opener name="面板上的对话框" onPress={askToDelete} />
          <Opener name="面板上的操作菜单" onPress={chooseScope} />
        </div>
      ),
    });
  return (
    <section className={css.section}>
      <Opener name="对话框" onPress={askToDelete} />
      <Opener
        name="自定义对话框"
        onPress={() =>
          customDialogStore.show({ label: '数据同步状态', renderContent: () => <ConnectStateView /> })
        }
      />
      <Opener name="操作菜单" onPress={chooseScope} />
      <Opener name="底部面板" onPress={openSheet} />
      <Opener name="输入一行" onPress={nameList} />
      <PopButton
        className={css.opener}
        position={VKFloatingViewPosition.BOTTOM_RIGHT}
        offsetY={4}
        renderPopView={() => (
          <div className={css.menu}>
            <Opener name="批量编辑" onPress={() => floatingManager.hide()} />
            <Opener name="顺序设置" onPress={() => floatingManager.hide()} />
          </div>
        )}
      >
        弹出菜单
      </PopButton>
      <Opener name="提示" onPress={showThreeToasts} />
      <Opener name="加载中" onPress={() => wait(false)} />
      <Opener name="加载中（深色）" onPress={() => wait(true)} />
      <Opener name="同步进度" onPress={synchronise} />
      <div className={css.startUp}>
        <InitLoadingScreen isLoading message="正在初始化应用" networkInfo={{ isConnected: true }} />
      </div>
      <div className={css.startUp}>
        <InitLoadingScreen onRetry={() => {}} networkInfo={{ isConnected: false }} />
      </div>
      <Hosts />
    </section>
  );
}

const nameList = () =>
  easyTaskListModalStore.show({
    title: '',
    navTitle: '创建清单',
    placeHolder: '清单名称',
    maxLength: 60,
    async onEditText(text, close) {
      await new Promise((resolve) => setTimeout(resolve, 300));
      if (text) showToastSuccess({ text1: `创建了“${text}”` });
      else showToastError({ text1: '还没有输入内容哦!' });
      if (text) close();
    },
  });

const wait = (showHud: boolean) => {
  Loading.show({ showHud });
  setTimeout(Loading.hide, 1500);
};

const synchronise = () => {
  syncUpgradeDialogStore.show();
  syncUpgradeDialogStore.updateProgress(60);
  setTimeout(() => syncUpgradeDialogStore.complete(), 1500);
};

const showThreeToasts = () => {
  showToastSuccess({ text1: '设置成功,下次启动生效' });
  showToastError({ text1: '操作失败', text2: '修改日期失败，请重试' });
  showToastInfo({ text1: '同步频率过快，请稍后再试' });
};

function Opener({ name, onPress }: { name: string; onPress: () => void }) {
  return (
    <button type="button" className={css.opener} onClick={onPress}>
      {name}
    </button>
  );
}

/** What the shell mounts once for the whole app. */
const Hosts = () => (
  <>
    <VKBottomSheetModal />
    <VKBottomModal />
    <VKDialog />
    <VKCustomDialog />
    <EasyTaskListModalHost />
    <SyncUpgradeDialog />
    <FloatingViews />
    <Loading />
    <Toaster />
  </>
);
