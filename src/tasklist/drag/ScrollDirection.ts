// Which way a list scrolls by itself under a dragged row that is held near one of its edges.

export const ScrollDirection = { None: 0, Up: 1, Down: 2 } as const;
export type ScrollDirection = (typeof ScrollDirection)[keyof typeof ScrollDirection];
