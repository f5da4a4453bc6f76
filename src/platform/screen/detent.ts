// The heights at which a sheet can rest.

/** "auto": as high as the content. Up to 1: a fraction of the window. Above 1: pixels. */
export type Detent = 'auto' | number;

/** So much of the page stays in sight above a sheet of content height: a place to touch that closes it. */
const ROOM_ABOVE_CONTENT = 40;

interface SheetRoom {
  contentHeight: number;
  windowHeight: number;
  /** The window without an open keyboard. */
  available: number;
  /** The most that the sheet's owner wants. */
  allowed: number;
}

export function heightOfDetent(detent: Detent, room: SheetRoom): number {
  const { contentHeight, windowHeight, available, allowed } = room;
  if (detent === 'auto') return Math.min(contentHeight, allowed, available - ROOM_ABOVE_CONTENT);
  return Math.min(detent <= 1 ? detent * windowHeight : detent, allowed, available);
}
