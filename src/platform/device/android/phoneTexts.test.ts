import { expect, test } from 'vitest';
import type { PhoneFiles } from './phoneFiles.ts';
import { installationId, phoneKeyValueStorage, phoneTexts } from './phoneTexts.ts';

/** A phone whose files can be looked at; `start` gives what the app has after each start. */
function createPhone() {
  const contents = new Map<string, string>();
  const phone = { contents, isFull: false, writes: 0 };
  const files: Partial<PhoneFiles> = {
    findText: async ([name]) => contents.get(name!) ?? null,
    async write([name], text) {
      if (phone.isFull) throw new Error('full');
      phone.writes++;
      contents.set(name!, text as string);
    },
  };
  const start = () => {
    const secrets = phoneTexts(files as PhoneFiles, 'secrets');
    const texts = phoneKeyValueStorage(files as PhoneFiles, secrets);
    return { secrets, texts, getId: installationId(files as PhoneFiles) };
  };
  return { phone, start };
}

test('texts come back after a start, as they were before a change that failed', async () => {
  const { phone, start } = createPhone();
  const { texts } = start();
  await Promise.all([texts.set('a', '1'), texts.set('__proto__', '中'), texts.set('b', '2')]);
  phone.isFull = true;
  await expect(texts.remove('a', 'b')).rejects.toThrow('full');
  for (const storage of [texts, start().texts]) {
    const kept = ['a', '__proto__', 'b', 'c'].map((key) => storage.get(key));
    expect(await Promise.all(kept)).toEqual(['1', '中', '2', null]);
  }
});

test('who types quickly has no letter wait for the writing of each one before it', async () => {
  const { phone, start } = createPhone();
  const { texts } = start();
  const title = '明天早上七点去公园晨跑';
  const typed = Array.from({ length: title.length }, (_, place) => title.slice(0, place + 1));
  await Promise.all(typed.map((text) => texts.set('title', text)));
  expect(await start().texts.get('title')).toBe(title);
  expect(phone.writes).toBeLessThan(3);
});

test('clearing takes texts and secrets, but not the id of the installation', async () => {
  const { start } = createPhone();
  const { texts, secrets, getId } = start();
  const [id, same] = await Promise.all([getId(), getId()]);
  expect(same).toBe(id);
  await secrets.set('token', 'x');
  await texts.set('a', '1');
  await texts.clear();
  const next = start();
  expect([await next.texts.get('a'), await next.secrets.get('token')]).toEqual([null, null]);
  expect(await next.getId()).toBe(id);
});
