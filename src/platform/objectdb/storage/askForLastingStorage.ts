import { databaseNotices } from '#platform/objectdb/databaseNotices.ts';

let isAsked = false;

/** Asks the browser once a session not to delete the data when space runs short; to be called when there is some. */
export async function askForLastingStorage(): Promise<void> {
  if (isAsked) return;
  isAsked = true;
  const { storage } = navigator;
  const isLasting = (await storage.persisted()) || (await storage.persist());
  if (!isLasting) databaseNotices.storageMayBeCleared();
}
