import { beforeEach, expect, test, vi } from 'vitest';
import { openTestRealm, type TestRealm } from '#core/testing/openTestRealm.ts';
import { runWrite } from './runWrite.ts';
import { taskEvents } from './taskEvents.ts';

let setup: TestRealm;
let log: string[];
const note = (text: string) => () => void log.push(text);

beforeEach(async () => {
  setup = await openTestRealm();
  log = [];
});

test('writes that run inside another one share its transaction, and one callback per key', () => {
  runWrite((tx) => {
    tx.afterCommit(note('outer'));
    tx.afterCommitOnce('key', note('first'));
    runWrite((inner) => {
      inner.afterCommitOnce('key', note('second'));
      inner.afterCommit(note('inner'));
    });
    setup.user.name = '小红';
    tx.afterCommit(note('last'));
    expect(log).toEqual([]);
  });
  expect(log).toEqual(['outer', 'first', 'inner', 'last']);
});

test('a write that throws changes nothing, calls nothing, and does not disturb the next', () => {
  const write = () =>
    runWrite((tx) => {
      setup.user.name = '小红';
      runWrite((inner) => inner.afterCommit(note('lost')));
      tx.afterCommitOnce('key', note('lost too'));
      throw new Error('no');
    });
  expect(write).toThrow('no');
  expect(setup.user.name).toBe('小明');
  runWrite((tx) => tx.afterCommitOnce('key', note('next')));
  expect(log).toEqual(['next']);
});

const work = () => runWrite((tx) => tx.afterCommit(note('done')));

test('in a transaction that somebody else opened, the callbacks share its fate', () => {
  const rolledBack = () =>
    setup.realm.write(() => {
      work();
      throw new Error('no');
    });
  expect(rolledBack).toThrow('no');
  expect(log).toEqual([]);
  setup.realm.write(() => {
    work();
    expect(log).toEqual([]);
  });
  expect(log).toEqual(['done']);
});

test('a callback may write, and one that fails stops no other', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const stop = taskEvents.on(() => {
    throw new Error('listener');
  });
  const stopNext = taskEvents.on(({ type }) => void log.push(type));
  runWrite((tx) => {
    tx.afterCommit(() => {
      throw new Error('callback');
    });
    tx.afterCommit(() => Promise.reject(new Error('later')));
    tx.afterCommit(() => runWrite(() => (setup.user.name = '小红')));
    tx.afterCommit(() => taskEvents.emit({ type: 'created', taskId: '1' }));
  });
  await Promise.resolve();
  expect(log).toEqual(['created']);
  expect(setup.user.name).toBe('小红');
  expect(warn).toHaveBeenCalledTimes(3);
  stop();
  stopNext();
  warn.mockRestore();
});
