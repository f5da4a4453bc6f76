// What the members of a list learn of one another: name and picture.
import { User } from '#core/schema/User.ts';
import { newRecord } from '../storage/newRecord.ts';
import type { WireRecord } from '../storage/RecordStore.ts';

export function toMember(user: WireRecord): WireRecord {
  const { _id, name, profilePicUrl, isFormal, createdAt, updatedAt, serverUpdatedAt, docStatus } = user;
  const shown = { _id, name, profilePicUrl, isFormal, createdAt, updatedAt, serverUpdatedAt, docStatus };
  return newRecord(User, shown);
}
