// What somebody has begun to write that has no record yet: a new task's title, a message to the makers. The device keeps it for their
// account, also when the phone ends the app, until it is saved or thrown away.
import { makeAutoObservable, runInAction } from 'mobx';
import { accountKey, StorageUtil } from '#core/shared/StorageUtil.ts';

type Entry = 'unsentTask' | 'unsentFeedback';

export class UnsentText {
  text = '';
  private readonly entry: Entry;
  private userId: string | null = null;

  constructor(entry: Entry) {
    this.entry = entry;
    makeAutoObservable<this, 'entry' | 'userId'>(this, { entry: false, userId: false });
  }

  /** Takes up what the account has left here. */
  async open(userId: string): Promise<void> {
    if (userId === this.userId) return;
    this.userId = userId;
    this.text = '';
    const kept = await StorageUtil.getStringWithKey(accountKey(this.entry, userId));
    // Whoever was quicker goes on with what they write now.
    if (userId === this.userId && this.text === '') runInAction(() => (this.text = kept));
  }

  /** An empty text leaves nothing here. */
  change(text: string): void {
    this.text = text;
    if (this.userId) void StorageUtil.setStringWithKey(accountKey(this.entry, this.userId), text);
  }
}
