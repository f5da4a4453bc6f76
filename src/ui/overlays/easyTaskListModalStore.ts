// The one sheet in which the user types a single line, such as the name of a list.
import { makeObservable, observableRef, runInAction } from 'mobx';
import { TASK_LIST_TITLE_MAX_LENGTH } from '#core/schema/TaskCategory.ts';
import type { TrueSheetHandle } from './sheetHandle.ts';

interface LineRequest {
  /** What the field starts with. */
  title: string;
  /** The heading. */
  navTitle: string;
  placeHolder: string;
  maxLength?: number;
  /**
   * Gets the text exactly as typed; until it is done the sheet takes no other. The sheet stays open, with the text, unless
   * `close` is called.
   */
  onEditText: (text: string, close: () => void) => Promise<void> | void;
}

class EasyTaskListModalStore {
  /** Each showing has its own number. */
  request: (Required<LineRequest> & { showing: number }) | null = null;
  /** Lent by the host while it is there. */
  sheetRef: TrueSheetHandle | null = null;

  constructor() {
    makeObservable(this, { request: observableRef });
  }

  show(request: LineRequest): void {
    void this.sheetRef?.present(() =>
      runInAction(() => {
        const { maxLength = TASK_LIST_TITLE_MAX_LENGTH } = request;
        this.request = { ...request, maxLength, showing: (this.request?.showing ?? 0) + 1 };
      }),
    );
  }

  /** Resolves when the sheet has gone. */
  async hide(): Promise<void> {
    await this.sheetRef?.dismiss();
  }

  async submit(text: string): Promise<void> {
    const { request } = this;
    await request?.onEditText(text, () => {
      // The user may have left this sheet and opened it for something else in the meantime.
      if (this.request === request) void this.hide();
    });
  }
}

export const easyTaskListModalStore = new EasyTaskListModalStore();
