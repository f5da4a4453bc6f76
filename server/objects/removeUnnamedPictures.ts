// Deleted photos leave the server: a month after the last record that named them, so that what is undeleted, or comes back from a backup
// or a device that was offline, still has them. Whoever needs the room gets theirs at once.
import { setInterval } from 'node:timers';
import type { Backend } from '../Backend.ts';
import type { Sender } from '../limits/Sender.ts';
import { NamedPictures } from './NamedPictures.ts';
import { NOBODY, type PictureUse, type ObjectStore } from './ObjectStore.ts';

const HOUR = 60 * 60_000;
const DAY = 24 * HOUR;
/** Only days on which the server looked count: neither a month without it nor a restored backup makes a picture old. */
const DAYS_KEPT = 30;
/** Milliseconds after which others go first. */
const LONGEST_STRETCH = 20;
const SERVER: Sender = { account: null, network: 'the server itself' };

interface Look {
  objects: ObjectStore;
  named: NamedPictures;
  /** In days since 1970. */
  today: number;
  /** It has no room left. */
  accountInNeed: string | null;
}

function* removeInSteps(backend: Backend, accountInNeed: string | null): Generator<void> {
  const { objects, world } = backend;
  const named = new NamedPictures(backend);
  yield* named.read();

  const today = Math.floor(world.clock() / DAY);
  let last: string | null = '';
  while (last !== null) {
    const pictures = objects.picturesAfter(last);
    // What follows a removal is read anew: others may have had their turn by then.
    const removed = pictures.find((picture) => lookAfter(picture, { objects, named, today, accountInNeed }));
    last = (removed ?? pictures.at(-1))?.key ?? null;
    yield;
  }
}

/** Whether it was removed. */
function lookAfter(picture: PictureUse, { objects, named, today, accountInNeed }: Look): boolean {
  const { key, account, isRemoved } = picture;
  if (account === NOBODY) {
    objects.forget(key);
    return true;
  }
  const isNamed = named.has(key);
  if (isRemoved) {
    // A device has brought back the record, and may have a copy of the picture.
    if (isNamed) objects.forget(key);
    return false;
  }

  const wasNamed = isNamed || named.hadOnce(key) || picture.wasNamed === 1;
  const isNewDay = picture.countedOn !== today;
  const unnamedDays = isNamed ? 0 : picture.unnamedDays + (isNewDay ? 1 : 0);
  if (Number(wasNamed) !== picture.wasNamed || unnamedDays !== picture.unnamedDays) {
    objects.noteUse({ ...picture, wasNamed: Number(wasNamed), unnamedDays, countedOn: today });
  }

  // One that no record has named yet may belong to a device that has no network.
  const isWanted = account === accountInNeed && wasNamed;
  if (isNamed || !(isWanted || unnamedDays > DAYS_KEPT)) return false;
  objects.remove(key);
  return true;
}

/** In turns with everybody else's calls. */
export async function removeUnnamedPictures(
  backend: Backend,
  sender: Sender = SERVER,
  accountInNeed: string | null = null,
): Promise<void> {
  const steps = removeInSteps(backend, accountInNeed);
  const goOn = () => {
    const started = performance.now();
    while (performance.now() - started < LONGEST_STRETCH) if (steps.next().done) return true;
    return false;
  };
  let isDone = false;
  while (!isDone) {
    isDone = await backend.turns.take(sender, () => !backend.database.isOpen || backend.transaction(goOn));
  }
}

/** Gives what ends it. */
export function watchPictures(backend: Backend): () => void {
  const look = () =>
    removeUnnamedPictures(backend).catch((error: Error) => backend.faults.note('pictures', error));
  const timer = setInterval(() => void look(), HOUR).unref();
  return () => clearInterval(timer);
}
