// The rows of a weekly report while the user puts them in order. They live as long as the page.
import { makeAutoObservable, observableRef } from 'mobx';

export interface ReportRow {
  readonly _id: string;
  readonly title: string;
  /** On how many days of the week it was to be done. */
  readonly duration: number;
  readonly isSelected: boolean;
}

export class ReportRows {
  rows: readonly ReportRow[];

  /** `titles`: one for each task of each day. */
  constructor(titles: readonly string[]) {
    this.rows = Array.from(
      Map.groupBy(titles, (title) => title),
      ([title, { length }]) => ({
        _id: title,
        title,
        duration: length,
        isSelected: false,
      }),
    );
    makeAutoObservable(this, { rows: observableRef }, { autoBind: true });
  }

  get selected(): readonly ReportRow[] {
    return this.rows.filter(({ isSelected }) => isSelected);
  }

  toggle(id: string): void {
    this.rows = this.rows.map((row) => (row._id === id ? { ...row, isSelected: !row.isSelected } : row));
  }

  move(from: number, to: number): void {
    this.rows = this.rows.toSpliced(from, 1).toSpliced(to, 0, this.rows[from]!);
  }

  /** The ticked rows become part of this one. */
  mergeInto(id: string): void {
    const merged = this.selected.filter((row) => row._id !== id);
    const days = merged.reduce((sum, { duration }) => sum + duration, 0);
    this.rows = this.rows
      .filter((row) => !merged.includes(row))
      .map((row) => (row._id === id ? { ...row, duration: row.duration + days, isSelected: false } : row));
  }
}
