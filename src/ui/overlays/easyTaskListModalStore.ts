// The one sheet in which the user types a single line, such as the name of a list.
import { SheetStore } from './SheetStore.ts';

interface LineRequest {
  /** What the field starts with. */
  title: string;
  /** The heading. */
  navTitle: string;
  placeHolder: string;
  maxLength: number;
  /**
   * Gets the text exactly as typed; until it is done the sheet takes no other. The sheet stays open, with the text, unless
   * `close` is called.
   */
  onEditText: (text: string, close: () => void) => Promise<void> | void;
}

class EasyTaskListModalStore extends SheetStore<LineRequest> {
  async submit(text: string): Promise<void> {
    const { request } = this;
    await request?.onEditText(text, () => {
      // The user may have left this sheet and opened it for something else in the meantime.
      if (this.request === request) void this.hide();
    });
  }
}

export const easyTaskListModalStore = new EasyTaskListModalStore();
