// Who is signed in, and when their data was last safe on the server.
import { observer } from 'mobx-react-lite';
import { getUserHeaderImage } from '#account/avatars/avatars.ts';
import { getDeviceUtcOffsetLabel } from '#core/dates/zones/getDeviceUtcOffsetLabel.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { GlobalConst } from '#core/shared/GlobalConst.ts';
import { syncByHand, useLastSyncText } from '#settings/lastSync.ts';
import { useUser } from '#services/useStores.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { Avatar } from '#ui/media/Avatar.tsx';
import css from './MineHeader.module.css';

/**
 * Draws the top of the profile tab in one of two forms, chosen by isFormal. A formal user gets the
 * avatar and the name as ways to their account, the text of the last sync, and the scanner button
 * if there is a handler for it. For a visitor both the avatar and the name lead to the login.
 * Where these lead is up to the parent, which passes the handlers in; the sync button acts by
 * itself and calls syncByHand.
 */
interface MineHeaderProps {
  onPressAvatar: () => void;
  onPressLogin: () => void;
  onPressUpdateNickname: () => void;
  /** Without it there is no button for the scanner. */
  onPressScan?: () => void;
}

/** Pixels of the picture, three for each on the screen. */
const AVATAR_HEIGHT = 180;

export const MineHeader = observer(function MineHeader({ onPressScan, ...presses }: MineHeaderProps) {
  const { onPressAvatar, onPressLogin, onPressUpdateNickname } = presses;
  const user = useUser();
  const { name, isFormal } = user;
  // Takes just the top inset from the store. It is added to a fixed 30, so that the content starts
  // below the system's bar: an inset of 44 gives a padding of 74.
  const insetTop = useSafeAreaStore(({ top }) => top);
  return (
    <header className={css.header} style={{ paddingTop: insetTop + 30 }}>
      <button
        type="button"
        className={css.avatar}
        aria-label="头像"
        onClick={isFormal ? onPressAvatar : onPressLogin}
      >
        <Avatar src={getUserHeaderImage(user, AVATAR_HEIGHT)} />
      </button>
      {isFormal ? (
        <div className={css.who}>
          <button type="button" className={css.name} onClick={onPressUpdateNickname}>
            {name}
            {GlobalConst.showTestModal && `（${getDeviceUtcOffsetLabel()}）`}
          </button>
          <LastSync />
        </div>
      ) : (
        <button type="button" className={css.visitor} onClick={onPressLogin}>
          <span className={css.name}>{name}</span>
          点击登录
          <IconFont name="icon_right" size={20} />
        </button>
      )}
      {isFormal && onPressScan && (
        <button type="button" className={`small ${css.scan}`} aria-label="扫码" onClick={onPressScan}>
          <IconFont name="icon_camera" size={20} />
        </button>
      )}
    </header>
  );
});

/**
 * A component of its own, so that its hook runs only while a formal user is shown. MineHeader
 * itself could not call the hook inside that condition.
 */
const LastSync = () => (
  <p className={css.sync}>
    {useLastSyncText()}
    <button type="button" className="small" aria-label="同步" onClick={() => void syncByHand()}>
      <IconFont name="icon_repeat" size={16} />
    </button>
  </p>
);
