// Who is signed in, and the way to their messages.
import { observer } from 'mobx-react-lite';
import { getUserHeaderImage } from '#account/avatars/avatars.ts';
import { checkSignIn } from '#account/checkSignIn.ts';
import { MARGIN_16 } from '#core/constants.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { useDrawerContext } from '#services/home/DrawerStore.ts';
import { UnreadDot } from '#services/home/UnreadDot.tsx';
import { rootNavigation } from '#services/RootRoutes.ts';
import { useUser } from '#services/useStores.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { Avatar } from '#ui/media/Avatar.tsx';
import css from './DrawerHeader.module.css';

interface DrawerHeaderProps {
  /** The row alone, without the drawer's room around it. */
  plain?: boolean;
  isSelected?: boolean;
  /** In place of the user's account page. */
  onPressUser?: () => void;
}

/** Pixels of the picture, for screens with up to three for each layout pixel. */
const AVATAR_HEIGHT = 120;

export const DrawerHeader = observer(function DrawerHeader({
  plain = false,
  isSelected,
  onPressUser,
}: DrawerHeaderProps) {
  const drawer = useDrawerContext();
  const user = useUser();
  const insetTop = useSafeAreaStore(({ top }) => top);
  const openAccount = checkSignIn(() => rootNavigation.navigate('PersonalPage'), { showDialog: false });
  return (
    <header
      className={plain ? css.row : `${css.row} ${css.top}`}
      style={plain ? undefined : { paddingTop: insetTop + MARGIN_16 }}
      aria-current={isSelected ? 'page' : undefined}
    >
      <button
        type="button"
        className={css.user}
        onClick={onPressUser ?? (() => drawer.leaveFor(openAccount))}
      >
        <Avatar className={css.avatar} src={getUserHeaderImage(user, AVATAR_HEIGHT)} />
        <span className={css.name}>{user.name}</span>
      </button>
      <button
        type="button"
        className="icon-button"
        aria-label="消息"
        onClick={() => drawer.leaveFor(() => rootNavigation.navigate('NotificationListPage'))}
      >
        <IconFont name="icon_msg" size={28} />
        <UnreadDot right={10} />
      </button>
    </header>
  );
});
