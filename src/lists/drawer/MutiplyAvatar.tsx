// The faces of those who share a list, one over the other.
import type { User } from '#core/schema/User.ts';
import { ListUserAvatar } from '#lists/manage/ListUserCell.tsx';
import css from './MutiplyAvatar.module.css';

const MOST_FACES = 3;

/** Nobody shares with themselves: of a single user nothing shows. */
export function MutiplyAvatar({ users }: { users: readonly User[] }) {
  if (users.length < 2) return null;
  return (
    <span className={css.faces} aria-hidden>
      {users.slice(0, MOST_FACES).map((user) => (
        <ListUserAvatar key={user._id} user={user} />
      ))}
      {users.length > MOST_FACES && <b>+{users.length - MOST_FACES}</b>}
    </span>
  );
}
