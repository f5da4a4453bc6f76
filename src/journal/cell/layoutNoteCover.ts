// How the card of a journal in the week shares its room between the text, the pictures and the review. Layout pixels.
import type { Size } from '#platform/screen/window/viewport.ts';

/** Of the card. */
const HEADER_HEIGHT = 26;
export const SIDE_PADDING = 12;
/** Above the pictures. */
export const COVER_GAP = 10;
/** The padding above and below the text. */
const PADDING = 10;
/** The line above the review, with the room around it. */
const SEPARATOR = 12;
const WIDEST_COVER = 220;
/** Lower pictures show nothing: then the text makes room. */
const LEAST_COVER_HEIGHT = 56;

interface CardMeasures extends Size {
  /** Heights of a line. */
  textLine: number;
  aiLine: number;
  hasAi: boolean;
  /** In a wide window there may be room for more lines. */
  isRoomy: boolean;
}

interface CoverLayout {
  cover: Size;
  contentLines: number;
  aiLines: number;
}

/** As many lines as fit into a card beside what else stands in it, `most` at the most. */
export function countLines(cardHeight: number, besides: number, lineHeight: number, most: number): number {
  const lines = Math.floor((cardHeight - HEADER_HEIGHT - PADDING - besides) / lineHeight);
  return Math.max(1, Math.min(most, lines));
}

/** Without pictures. */
export function layoutTexts({ height, textLine, aiLine, hasAi, isRoomy }: CardMeasures) {
  if (!hasAi) return { cover: null, contentLines: countLines(height, 0, textLine, 8), aiLines: 0 };
  const aiLines = isRoomy ? 4 : 2;
  const contentLines = countLines(height, SEPARATOR + aiLines * aiLine, textLine, isRoomy ? 6 : 3);
  return { cover: null, contentLines, aiLines };
}

export function layoutNoteCover(card: CardMeasures): CoverLayout {
  if (card.isRoomy) return layOut(card, 2, 4);
  const layout = layOut(card, 2, 2);
  return layout.cover.height < LEAST_COVER_HEIGHT ? layOut(card, 1, 2) : layout;
}

function layOut(
  { width, height, textLine, aiLine, hasAi, isRoomy }: CardMeasures,
  textMin: number,
  textMax: number,
): CoverLayout {
  const aiMin = hasAi ? 2 : 0;
  const aiMax = isRoomy ? 4 : 2;
  const aiHeight = hasAi ? SEPARATOR + aiMin * aiLine : 0;
  const besideText = HEADER_HEIGHT + PADDING + COVER_GAP + aiHeight;

  const cover = fitCover(width - 2 * SIDE_PADDING, height - besideText - textMin * textLine);
  const textHeight = height - besideText - cover.height;
  const contentLines = Math.min(textMax, Math.max(textMin, Math.floor(textHeight / textLine)));
  const spareLines = Math.max(0, Math.floor((textHeight - contentLines * textLine) / aiLine));
  return { cover, contentLines, aiLines: hasAi ? Math.min(aiMax, aiMin + spareLines) : 0 };
}

/** Three wide, two high. A card without any room keeps its pictures: it cuts off what doesn't fit. */
function fitCover(contentWidth: number, room: number): Size {
  const width = Math.min(WIDEST_COVER, Math.max(0, contentWidth));
  const height = Math.round((width * 2) / 3);
  if (room <= 0 || height <= room) return { width, height };
  const lower = Math.floor(room);
  return { width: Math.min(contentWidth, Math.round((lower * 3) / 2)), height: lower };
}
