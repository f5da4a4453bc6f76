// The open sheets in the order in which they opened. The last one is in front.

interface StackedSheet {
  readonly phase: { current(): string };
  dismiss(): Promise<void>;
  onWillFocus(): void;
  onDidFocus(): void;
}

const sheets: StackedSheet[] = [];

export const sheetStack = {
  add(sheet: StackedSheet): void {
    sheets.push(sheet);
    sheet.onWillFocus();
  },
  remove(sheet: StackedSheet): void {
    const wasInFront = sheets.at(-1) === sheet;
    sheets.splice(sheets.indexOf(sheet), 1);
    const next = sheets.at(-1);
    if (!wasInFront || next?.phase.current() !== 'presented') return;
    next.onWillFocus();
    next.onDidFocus();
  },
};

/** Sends every sheet away; done when the last one has gone. */
export async function dismissAllSheets(): Promise<void> {
  await Promise.all(sheets.map((sheet) => sheet.dismiss()));
}
