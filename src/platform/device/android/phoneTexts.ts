// Small texts on the phone.
import type { KeyValueStorage } from '#platform/device/device.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { takeTurns } from '#platform/takeTurns.ts';
import type { PhoneFiles } from './phoneFiles.ts';

/** All of them are in one file, which is written whole: a crash leaves either the old texts or the new ones. */
export function phoneTexts(files: PhoneFiles, fileName: string): KeyValueStorage {
  const inTurn = takeTurns();
  let texts: ReadonlyMap<string, string> | null = null;

  async function load(): Promise<ReadonlyMap<string, string>> {
    const text = await files.findText([fileName]);
    return new Map(text ? (JSON.parse(text) as [string, string][]) : []);
  }

  /** Every letter of a title can be a change, and a slow phone writes for longer than a quick hand types. */
  let waiting: ((texts: Map<string, string>) => void)[] = [];
  let writing: Promise<void>;

  function change(apply: (texts: Map<string, string>) => void): Promise<void> {
    waiting.push(apply);
    if (waiting.length === 1) writing = inTurn(writeWaiting);
    return writing;
  }

  async function writeWaiting(): Promise<void> {
    const changes = waiting;
    waiting = [];
    texts ??= await load();
    const changed = new Map(texts);
    for (const apply of changes) apply(changed);
    await files.write([fileName], JSON.stringify([...changed]));
    texts = changed;
  }

  return {
    get: (key) => inTurn(async () => (texts ??= await load()).get(key) ?? null),
    set: (key, value) => change((all) => all.set(key, value)),
    remove: (...keys) => change((all) => keys.forEach((key) => all.delete(key))),
    clear: () => change((all) => all.clear()),
  };
}

/** `secrets` go with everything else when the storage is cleared: first, so that a failure doesn't leave them behind alone. */
export function phoneKeyValueStorage(files: PhoneFiles, secrets: KeyValueStorage): KeyValueStorage {
  const texts = phoneTexts(files, 'texts');
  return {
    ...texts,
    async clear() {
      await secrets.clear();
      await texts.clear();
    },
  };
}

/** Gives the id of this installation, which is made at the first call. */
export function installationId(files: PhoneFiles): () => Promise<string> {
  const inTurn = takeTurns();
  const texts = phoneTexts(files, 'installation');
  return () =>
    inTurn(async () => {
      const known = await texts.get('id');
      if (known) return known;
      const made = newObjectId();
      await texts.set('id', made);
      return made;
    });
}
