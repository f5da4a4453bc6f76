// What somebody has begun to write that has no record yet: a new task's title, a message to the makers. The device keeps it for their
// account, also when the phone ends the app, until it is saved or thrown away.
import { makeAutoObservable, runInAction } from 'mobx';
import { StorageUtil } from '#core/shared/StorageUtil.ts';
import { device } from '#platform/device/device.ts';

/** Each is followed by the account's id. */
const KEYS = { newTask: 'unsent-task:', feedback: 'unsent-feedback:' } as const;

export class UnsentText {
  text = '';
  private readonly key: string;
  private userId: string | null = null;

  constructor(what: keyof typeof KEYS) {
    this.key = KEYS[what];
    makeAutoObservable<this, 'key' | 'userId'>(this, { key: false, userId: false });
  }

  /** Takes up what the account has left here. */
  async open(userId: string): Promise<void> {
    if (userId === this.userId) return;
    this.userId = userId;
    this.text = '';
    const kept = await StorageUtil.getStringWithKey(this.key + userId);
    // Whoever was quicker goes on with what they write now.
    if (userId === this.userId && this.text === '') runInAction(() => (this.text = kept));
  }

  /** An empty text leaves nothing here. */
  change(text: string): void {
    this.text = text;
    if (this.userId) void StorageUtil.setStringWithKey(this.key + this.userId, text);
  }
}

export const removeUnsentTexts = (userId: string): Promise<void> =>
  device.keyValue.remove(...Object.values(KEYS).map((key) => key + userId));
