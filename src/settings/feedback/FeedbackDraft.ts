// A message to the makers that is still being written. It outlives its form for a moment: when a tablet is turned, the form
// moves from the pane beside the list to a page of its own, with every word.
import { makeAutoObservable } from 'mobx';
import { UnsentText } from '#account/UnsentText.ts';
import { createModel } from '#core/records/recordLayer.ts';
import { Suggestion } from '#core/schema/Suggestion.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { UploadType } from '#sync/storage/UploadType.ts';
import { uploadStore } from '#ui/media/uploads/UploadStore.ts';

export const FEEDBACK_TYPES = { feedback: '反馈问题', newDemand: '新需求' } as const;
export type FeedbackType = keyof typeof FEEDBACK_TYPES;

/** Milliseconds. */
const MOVE = 1000;

class FeedbackDraft {
  /** The record's id, under which its pictures are uploaded before there is one. */
  id = newObjectId();
  type: FeedbackType = 'feedback';
  images: string[] = [];
  private readonly words = new UnsentText('unsentFeedback');
  private userId: string | null = null;
  private forms = 0;

  constructor() {
    makeAutoObservable<this, 'words' | 'userId' | 'forms'>(this, {
      words: false,
      userId: false,
      forms: false,
    });
  }

  get content(): string {
    return this.words.text;
  }

  set content(text: string) {
    this.words.change(text);
  }

  /** A form shows it. Gives back the function for when that has gone. */
  open(userId: string): () => void {
    if (this.userId !== userId) this.reset();
    this.userId = userId;
    void this.words.open(userId);
    this.forms += 1;
    const { realm } = currentOwner();
    return () => {
      this.forms -= 1;
      setTimeout(() => {
        // Whoever was signed out meanwhile, or goes on in another window, has thrown nothing away.
        if (this.forms > 0 || realm.isClosed) return;
        this.reset();
        this.content = '';
      }, MOVE);
    };
  }

  /**
   * False while there is nothing to say. The form is empty afterwards, for another message of the same type; pictures that are still on
   * their way follow this one.
   */
  submit(): boolean {
    const { id: _id, type, images: attachment } = this;
    const content = this.content.trim();
    if (content === '') return false;
    currentOwner().realm.write(() =>
      createModel(Suggestion, { _id, type, content, attachment, toService: true, toClient: false }),
    );
    uploadStore.deliver({ userId: this.userId!, type: UploadType.suggestion, oid: _id });
    this.clear();
    this.content = '';
    return true;
  }

  private reset(): void {
    for (const picture of uploadStore.itemsOf({ type: UploadType.suggestion, oid: this.id })) {
      uploadStore.remove(picture);
    }
    this.clear();
    this.type = 'feedback';
  }

  private clear(): void {
    this.id = newObjectId();
    this.images = [];
  }
}

export const feedbackDraft = new FeedbackDraft();
