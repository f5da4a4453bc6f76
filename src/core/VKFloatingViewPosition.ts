// Where a floating view opens: first the side of its anchor, then the edge that lines up with the anchor's.
export const VKFloatingViewPosition = {
  LEFT_TOP: 'left_top',
  LEFT_BOTTOM: 'left_bottom',
  RIGHT_TOP: 'right_top',
  RIGHT_BOTTOM: 'right_bottom',
  TOP_LEFT: 'top_left',
  TOP_RIGHT: 'top_right',
  BOTTOM_LEFT: 'bottom_left',
  BOTTOM_RIGHT: 'bottom_right',
} as const;
export type VKFloatingViewPosition = (typeof VKFloatingViewPosition)[keyof typeof VKFloatingViewPosition];
