// One member of a list, with what the viewer can do about them.
import { getUserHeaderImage } from '#account/avatars/avatars.ts';
import type { ListMember } from '#core/schema/ListMember.ts';
import { User } from '#core/schema/User.ts';
import { useObject } from '#platform/objectdb/useDatabase.ts';
import { useUser } from '#services/useStores.ts';
import { MemberStatus } from '#lists/listMembers.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { Avatar } from '#ui/media/Avatar.tsx';
import css from './ListUserCell.module.css';

interface ListUserCellProps {
  item: ListMember;
  /** The viewer has made the list. */
  isCreated: boolean;
  onPressAccept: (item: ListMember) => void;
  onPressReject: (item: ListMember) => void;
  /**
   * The member row refers to the user by userid alone, so the name found here is passed along with
   * it.
   */
  onPressRemoveUser: (item: ListMember, name: string) => void;
}

/**
 * Decides what is shown and which answers are offered; carrying them out is left to the callbacks.
 * The rows may come straight from useMembers, which also contains applicants and people who were
 * rejected or have left.
 */
export function ListUserCell({ item, isCreated, ...actions }: ListUserCellProps) {
  // A sync may bring the member first.
  const user = useObject(User, item.userid);
  const isOwn = useUser()._id === item.userid;
  const { Creator, Applicant, Joined } = MemberStatus;
  // Applicants are shown to the creator alone; Rejected and Left are shown to nobody. The type is
  // widened to number because includes would not accept a plain number status on an array of the
  // literals 0, 1 and 2.
  const seen: number[] = isCreated ? [Creator, Applicant, Joined] : [Creator, Joined];
  // Must stay below both hooks: React needs the same hooks to run on each render, also while the
  // user is still missing.
  if (!user || !seen.includes(item.status)) return null;
  // The applicant's buttons need no check of isCreated, since other viewers have already been
  // turned away above. A member with status 2 thus gets the remove button when the creator looks,
  // the note for oneself when they look themselves, and just a name when another member does.
  return (
    <li className={css.member}>
      <ListUserAvatar user={user} />
      <span className={css.name}>{user.name}</span>
      {item.status === Creator && <span className={css.note}>清单创建者</span>}
      {item.status === Applicant && (
        <>
          <PressableOpacity
            className={`small ${css.answer} ${css.reject}`}
            onPress={() => actions.onPressReject(item)}
          >
            拒绝
          </PressableOpacity>
          <PressableOpacity
            className={`small ${css.answer} ${css.accept}`}
            onPress={() => actions.onPressAccept(item)}
          >
            通过
          </PressableOpacity>
        </>
      )}
      {item.status === Joined && isCreated && (
        <PressableOpacity
          className={`small ${css.remove}`}
          onPress={() => actions.onPressRemoveUser(item, user.name)}
        >
          移除
        </PressableOpacity>
      )}
      {item.status === Joined && !isCreated && isOwn && <span className={css.note}>自己</span>}
    </li>
  );
}

/** Pixels of the picture for each layout pixel. */
const DENSITY = 3;
/** Layout pixels. */
const SIZE = 30;

/**
 * Asks for a picture of 3 * 30 = 90 pixels and lays it out at 30, so it stays sharp on dense
 * screens.
 */
export const ListUserAvatar = ({ user }: { user: User }) => (
  <Avatar className={css.avatar} src={getUserHeaderImage(user, DENSITY * SIZE)} width={SIZE} height={SIZE} />
);
