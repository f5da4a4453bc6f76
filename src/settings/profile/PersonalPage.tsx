// A signed-in user's account: who they are to others, what they sign in with, and the ways out.
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { getUserHeaderImage } from '#account/avatars/avatars.ts';
import { deleteUser } from '#account/deleteUser.ts';
import { logoutUser } from '#account/logoutUser.ts';
import { bindWeChat } from '#account/signIn/BindStore.ts';
import { updateUserDoc } from '#account/userRecord.ts';
import { userStore } from '#account/userStore.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { hideMiddleDigits } from '#core/texts.ts';
import { device } from '#platform/device/device.ts';
import { useNavigation } from '#platform/screen/navigation/useNavigation.ts';
import { GenericSettingCell } from '#ui/settings/GenericSettingCell.tsx';
import { BaseStore } from '#services/BaseStore.ts';
import type { RootRoutes } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { useStores, useUser } from '#services/useStores.ts';
import { OssUtils } from '#sync/storage/OssUtils.ts';
import { UPDATE_TITLE_HEIGHT, UpdateTitleModal } from '#ui/overlays/UpdateTitleModal.tsx';
import { ZButton } from '#ui/controls/ZButton.tsx';
import { Avatar } from '#ui/media/Avatar.tsx';
import { openImagePicker } from '#ui/media/openImagePicker.ts';
import { Loading, LoadingView } from '#ui/overlays/Loading.tsx';
import { refuseEmpty, showToastError, showToastSuccess } from '#ui/overlays/showToast.ts';
import { LocalAvatarModal } from './LocalAvatarModal.tsx';
import css from './PersonalPage.module.css';

/** Pixels of the picture, for screens with up to four for each layout pixel. */
const AVATAR_HEIGHT = 240;
/**
 * A square, and larger than the AVATAR_HEIGHT that this page asks for, so the picture here needn't
 * be scaled up.
 */
const AVATAR_PHOTO = { width: 400, height: 400, cropperCircleOverlay: true };
const AVATAR_SHEET_HEIGHT = 280;
/**
 * Compared with text.length, which counts UTF-16 units: 30 pass and 31 are refused, and many an
 * emoji counts as two.
 */
const LONGEST_NAME = 30;

/**
 * The rows form one card: AvatarRow rounds its top corners and the last of BindingRows the bottom
 * ones. A row put before or after them has to take over the rounding.
 */
export const PersonalPage = screenObserver(
  BaseStore,
  () => (
    <div className={`scroller ${css.page}`}>
      <AvatarRow />
      <NameRow />
      <BindingRows />
      <WaysOut />
    </div>
  ),
  { navProps: { title: '账户信息' }, showSafeBottom: true },
);

/**
 * A new picture comes in two ways. The key of a built-in avatar is written to the user's record at
 * once; a photo is uploaded first, and then its address goes into the same field.
 */
const AvatarRow = observer(function AvatarRow() {
  const { bottomModalStore } = useStores();
  const picture = getUserHeaderImage(useUser(), AVATAR_HEIGHT);
  const [isUploading, setIsUploading] = useState(false);
  const pickPhoto = async () => {
    // Waits until the sheet is hidden before the picker opens.
    await bottomModalStore.hide();
    const [photo] = await openImagePicker(AVATAR_PHOTO, true);
    // With no photo picked it ends here, before the row is marked as uploading, and the avatar
    // stays as it was.
    if (!photo) return;
    setIsUploading(true);
    await uploadAvatar(photo);
    setIsUploading(false);
  };
  const edit = () =>
    bottomModalStore.show({
      contentHeight: [AVATAR_SHEET_HEIGHT],
      modalProps: { label: '选择头像' },
      renderContent: () => (
        <LocalAvatarModal
          onPressItem={(profilePicUrl) => {
            // Takes effect without an upload. The row gets the new picture from the user's record,
            // not from the sheet.
            changeUser({ profilePicUrl });
            void bottomModalStore.hide();
          }}
          onPressPhotos={() => void pickPhoto()}
        />
      ),
    });
  return (
    <GenericSettingCell
      title="头像"
      style={{ height: 76, borderRadius: 'var(--r-8) var(--r-8) 0 0' }}
      showSeparator
      renderRight={() => (
        <span className={css.avatar}>
          <Avatar src={picture} />
          {isUploading && <LoadingView iconSize={24} />}
        </span>
      )}
      // The photo would take the place of what is chosen meanwhile.
      onPress={isUploading ? undefined : edit}
    />
  );
});

const NameRow = observer(function NameRow() {
  const { bottomModalStore } = useStores();
  const { name } = useUser();
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  // Each refusal returns before hide, so the sheet stays open and the user can correct the name.
  // The modal is given the same limit as maxLength; the check here decides what is saved.
  const rename = (text: string) => {
    if (refuseEmpty(text)) return;
    if (text.length > LONGEST_NAME) {
      showToastError({ text1: '昵称过长' });
      return;
    }
    // An unchanged name causes no write, yet the sheet closes and the success is shown all the
    // same.
    if (text !== name) changeUser({ name: text });
    void bottomModalStore.hide();
    showToastSuccess({ text1: '修改成功' });
  };
  const edit = () =>
    bottomModalStore.show({
      contentHeight: [UPDATE_TITLE_HEIGHT + insetBottom],
      modalProps: { label: '修改昵称' },
      renderContent: () => (
        <UpdateTitleModal
          title={name}
          navTitle="修改昵称"
          placeHolder="取个名字吧~"
          maxLength={LONGEST_NAME}
          onEditText={rename}
        />
      ),
    });
  return <GenericSettingCell title="昵称" showSeparator renderRight={() => <b>{name}</b>} onPress={edit} />;
});

/**
 * A phone or an email that is already bound would be replaced, so the user is asked first; an
 * unbound one opens its page at once. WeChat is asked about in both cases, with a different
 * question. Where device.weChat is null its row still shows the state, but has no arrow and can't
 * be pressed.
 */
const BindingRows = observer(function BindingRows() {
  const ask = useQuestion();
  const { phone, email, wxOpenId } = useUser();
  const navigation = useNavigation<RootRoutes>();
  const openPhone = () => navigation.navigate('GetVerifyCode');
  const openEmail = () => navigation.navigate('BindEmailPage');
  const askWeChat = () =>
    ask('提示', wxOpenId ? '是否要换绑微信？' : '是否绑定微信？', () => void bindWeChat());
  return (
    <>
      <GenericSettingCell
        title="手机号"
        showSeparator
        renderRight={() => (phone ? <b>{hideMiddleDigits(phone)}</b> : UNBOUND)}
        onPress={phone ? () => ask('提示', '是否要换绑手机号？', openPhone) : openPhone}
      />
      <GenericSettingCell
        title="邮箱"
        showSeparator
        renderRight={() => (email ? <b>{email}</b> : UNBOUND)}
        onPress={email ? () => ask('提示', '是否要换绑邮箱？', openEmail) : openEmail}
      />
      <GenericSettingCell
        title="微信"
        style={{ borderRadius: '0 0 var(--r-8) var(--r-8)' }}
        renderRight={() => (wxOpenId ? <b>已绑定</b> : UNBOUND)}
        showArrow={device.weChat !== null}
        onPress={device.weChat ? askWeChat : undefined}
      />
    </>
  );
});

/**
 * May stand below BindingRows, because it is read when the rows render, after the whole module has
 * run.
 */
const UNBOUND = '未绑定';

/** A visitor has none: nobody can sign in to their account again. */
const WaysOut = observer(function WaysOut() {
  // Both hooks stand before the early return, since their number must stay the same when isFormal
  // changes.
  const ask = useQuestion();
  const { _id, isFormal } = useUser();
  if (!isFormal) return null;
  const signOut = () => ask('退出登录', '你是否要退出登录？', () => void whileBlocked(logoutUser));
  const deleteAccount = () =>
    ask(
      '注销用户',
      '你确定要注销用户吗？\n 注销之后所有数据都会删除，并且无法恢复！',
      () => void whileBlocked(() => deleteUser(_id)),
      { cancelProps: { color: 'var(--sub-title)' }, sureProps: { color: 'var(--main-text)' } },
    );
  return (
    <>
      <ZButton
        title="退出登录"
        style={{ margin: 'var(--s-30) var(--s-16)', background: 'var(--warn)' }}
        onPress={signOut}
      />
      <button type="button" className={css.delete} onClick={deleteAccount}>
        注销账号
      </button>
    </>
  );
});

/** Goes on only if the user agrees. */
function useQuestion() {
  const { dialogStore } = useStores();
  // Returns a function that opens the dialog; goOn is tied to the button 确定 alone, and cancelling
  // runs an empty handler. The colours are spread last, so a key given there wins over one set
  // above.
  return (title: string, detail: string, goOn: () => void, colors = {}) =>
    dialogStore.show({
      title,
      detail,
      cancelText: '取消',
      onPressCancel: () => {},
      sureText: '确定',
      onPressSure: goOn,
      ...colors,
    });
}

/** In the record as it is now: a wait may have seen the database close and open again. */
function changeUser(changes: Parameters<typeof updateUserDoc>[1]): void {
  // Realm allows a change of a record only inside a write transaction. There has to be a user at
  // this moment: the assertion below quiets the compiler and checks nothing.
  const { realm, user } = currentOwner();
  realm.write(() => updateUserDoc(user!, changes));
}

async function uploadAvatar(photo: string): Promise<void> {
  // Kept from before the upload, to be compared with the store afterwards. If another user is
  // signed in by then, the address is dropped and their record stays untouched.
  const { qbid } = userStore;
  const seconds = Math.floor(Date.now() / 1000);
  // The name is made of the user and the second: qbid 12 at 1700000000500 ms gives
  // 12_1700000000.jpg. A later photo thus gets a name of its own and doesn't overwrite the one
  // before.
  const profilePicUrl = await OssUtils.uploadToOss(`${qbid}_${seconds}.jpg`, photo);
  // Lets the browser free the photo's memory. It has to come after the upload, which still needs
  // the photo, and before the return below, so that it also happens when the user has changed.
  URL.revokeObjectURL(photo);
  // It is the picture of whoever chose it.
  if (userStore.qbid !== qbid) return;
  if (profilePicUrl === '') showToastError({ text1: '头像上传失败，请稍后重试' });
  else changeUser({ profilePicUrl });
}

/** Both ways out take a while: what is written meanwhile would be lost. */
async function whileBlocked(leave: () => Promise<unknown>): Promise<void> {
  // Shown before leave is called. That is why leave comes as a function: a promise would mean that
  // the work had already begun.
  Loading.show({ showHud: true });
  await leave();
  Loading.hide();
}
