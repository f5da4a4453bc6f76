// Lays out the rows of a draggable list, with or without sections.
import { viewport } from '#platform/screen/window/viewport.ts';
import { HEADER_HEIGHT, MARGIN_V } from './dragSizes.ts';
import type { DragPosition, RowPosition } from './DragPosition.ts';
import type { PositionInfo } from './positionInfo.ts';

interface Layout {
  /** Where the content begins. */
  initTop: number;
  /** Of the rows, for lists that draw the dragged one by it. */
  width?: number;
  /** The content is at least so high. By default the window's height. */
  containerHeight?: number;
}

interface FlatLayout<Item> extends Layout {
  list: Iterable<Item>;
  /** The gap above every row. */
  marginTop?: number;
  getInfo: (item: Item) => PositionInfo;
}

export interface DragSection<Item> {
  readonly key: string;
  readonly data: readonly Item[];
  readonly isCollapsed?: boolean;
}

interface SectionedLayout<Item, Section extends DragSection<Item>> extends Layout {
  list: Iterable<Section>;
  getInfo: (item: Item) => PositionInfo;
}

interface PositionList<Position> {
  positionList: Position[];
  contentHeight: number;
}

export function makePositionList<Item>({
  list,
  marginTop = MARGIN_V,
  getInfo,
  ...layout
}: FlatLayout<Item>): PositionList<RowPosition<Item>> {
  const rows = new Rows<Item, never>(layout);
  for (const item of list) rows.add(item, getInfo(item), marginTop);
  return { positionList: rows.positions as RowPosition<Item>[], contentHeight: rows.contentHeight };
}

export function makePositionListFromSection<Item, Section extends DragSection<Item>>({
  list,
  getInfo,
  ...layout
}: SectionedLayout<Item, Section>): PositionList<DragPosition<Item, Section>> {
  const rows = new Rows<Item, Section>(layout);
  for (const section of list) {
    rows.addHeader(section);
    if (section.isCollapsed) continue;
    for (const item of section.data) rows.add(item, getInfo(item), MARGIN_V);
  }
  return { positionList: rows.positions, contentHeight: rows.contentHeight };
}

/** Stacks the rows. Lists of thousands are laid out at every change, so each row is made in one piece. */
class Rows<Item, Section extends DragSection<Item>> {
  readonly positions: DragPosition<Item, Section>[] = [];
  readonly #layout: Layout;
  #end: number;

  constructor(layout: Layout) {
    this.#layout = layout;
    this.#end = layout.initTop;
  }

  get contentHeight(): number {
    return Math.max(this.#end, this.#layout.containerHeight ?? viewport.window.current().height);
  }

  add(data: Item, { id, key, height, isIgnore }: PositionInfo, marginTop: number): void {
    const top = this.#end + marginTop;
    const { width = 0 } = this.#layout;
    const index = this.positions.length;
    this.positions.push({ id, key, type: 'task', data, top, marginTop, width, height, index, isIgnore });
    this.#end = top + height;
  }

  addHeader(data: Section): void {
    const { key } = data;
    const index = this.positions.length;
    const marginTop = index === 0 ? 0 : MARGIN_V;
    const top = this.#end + marginTop;
    this.positions.push({
      id: key,
      key,
      type: 'header',
      data,
      top,
      marginTop,
      width: this.#layout.width ?? 0,
      height: HEADER_HEIGHT,
      index,
      isIgnore: false,
      count: data.data.length,
    });
    this.#end = top + HEADER_HEIGHT;
  }
}
