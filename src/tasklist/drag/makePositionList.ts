// Lays out the rows of a draggable list, with or without sections.
import { viewport } from '#platform/screen/viewport.ts';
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
  const positionList: RowPosition<Item>[] = [];
  let end = layout.initTop;
  for (const data of list) {
    const info = getInfo(data);
    const top = end + marginTop;
    const { width = 0 } = layout;
    positionList.push({ ...info, type: 'task', data, top, marginTop, width, index: positionList.length });
    end = top + info.height;
  }
  return { positionList, contentHeight: contentHeight(end, layout) };
}

export function makePositionListFromSection<Item, Section extends DragSection<Item>>({
  list,
  getInfo,
  ...layout
}: SectionedLayout<Item, Section>): PositionList<DragPosition<Item, Section>> {
  const positionList: DragPosition<Item, Section>[] = [];
  const { width = 0 } = layout;
  let end = layout.initTop;
  const place = (marginTop: number, height: number) => {
    const top = end + marginTop;
    end = top + height;
    return { top, marginTop, width, height, index: positionList.length };
  };
  for (const section of list) {
    const { key, data, isCollapsed } = section;
    const header = { id: key, key, data: section, count: data.length, isIgnore: false } as const;
    const gap = positionList.length === 0 ? 0 : MARGIN_V;
    positionList.push({ ...header, type: 'header', ...place(gap, HEADER_HEIGHT) });
    if (isCollapsed) continue;
    for (const item of data) {
      const info = getInfo(item);
      positionList.push({ ...info, type: 'task', data: item, ...place(MARGIN_V, info.height) });
    }
  }
  return { positionList, contentHeight: contentHeight(end, layout) };
}

const contentHeight = (end: number, { containerHeight = viewport.window.current().height }: Layout) =>
  Math.max(end, containerHeight);
