// Changes of the signed-in user's own record: the name and the avatar.
import { type Changes, updateModel } from '#core/records/recordLayer.ts';
import type { User } from '#core/schema/User.ts';

/** Inside the caller's write transaction. */
export function updateUserDoc(user: User, changes: Pick<Changes<User>, 'name' | 'profilePicUrl'>): void {
  updateModel(user, changes);
}
