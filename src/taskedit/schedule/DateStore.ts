// Drives the one date sheet: who wants a schedule, what the sheet starts with and what the user chose. It writes nothing.
import { makeAutoObservable, observableRef } from 'mobx';
import {
  DateModalType,
  type DateSheetBounds,
  type DateSheetHandle,
  type DateSheetStart,
  type DateStore as SharedDateStore,
} from '#shell/services/outsideStores.ts';
import type { DateSheetResult } from '#tasks/DateSheetResult.ts';

const ALL_ROWS = [DateModalType.date, DateModalType.time, DateModalType.reminder, DateModalType.repeat];

export class DateStore implements SharedDateStore {
  dataSource: readonly DateModalType[] = ALL_ROWS;
  pickerProps: DateSheetBounds = {};
  dateModalRef: DateSheetHandle | null = null;
  /**
   * Left out of MobX and changed in place, so a change to the flag renders nothing by itself.
   */
  readonly config = { autoShowDeadLine: false };
  onPressDeadLine: (() => void) | undefined = undefined;
  onPressCleanTime: (() => void) | undefined = undefined;
  private callback: ((result: DateSheetResult) => void) | undefined = undefined;

  constructor() {
    // The `observableRef` fields keep the very objects they are given and react to replacement
    // only. The callbacks stay plain fields. `'callback'` is named as a type argument because
    // TypeScript otherwise rejects a private key here.
    makeAutoObservable<this, 'callback'>(this, {
      dataSource: observableRef,
      pickerProps: observableRef,
      dateModalRef: observableRef,
      config: false,
      onPressDeadLine: false,
      onPressCleanTime: false,
      callback: false,
    });
  }

  setDateModalRef(handle: DateSheetHandle | null): void {
    this.dateModalRef = handle;
  }

  setCallBack(callback: (result: DateSheetResult) => void): void {
    this.callback = callback;
  }

  setPickerProps(bounds: DateSheetBounds): void {
    this.pickerProps = bounds;
  }

  /**
   * Call this before setting bounds, `onPressDeadLine` or `onPressCleanTime`, since it clears all
   * three. The callback of `setCallBack` stays. Without a handle the fields change but nothing
   * opens.
   */
  show(start: DateSheetStart, rows: readonly DateModalType[] = ALL_ROWS): void {
    this.pickerProps = {};
    this.onPressDeadLine = undefined;
    this.onPressCleanTime = undefined;
    this.dataSource = rows;
    this.dateModalRef?.show({ ...start, isWhole: Boolean(start.isWhole) });
  }

  /**
   * The flag is reset here and not in `show`, so it lasts until the sheet is hidden through the
   * store.
   */
  hide(): void {
    this.dateModalRef?.hide();
    this.config.autoShowDeadLine = false;
  }

  onPressSure(result: DateSheetResult): void {
    this.callback?.(result);
  }
}
