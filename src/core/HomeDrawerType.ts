// The pages that the home drawer can show.

export const HomeDrawerType = {
  today: 'today',
  collection: 'collection',
  category: 'category',
  eisenhower: 'eisenhower',
  anniversary: 'anniversary',
  diary: 'diary',
} as const;
export type HomeDrawerType = (typeof HomeDrawerType)[keyof typeof HomeDrawerType];

/** A page with what it needs to open; its further fields belong to the page. */
export interface HomeDrawerPage {
  type: HomeDrawerType;
  [field: string]: unknown;
}
