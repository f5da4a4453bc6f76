// The pages that the app can start with: the stored key and its label, in the order in which they are offered.

export const FIRST_PAGE_MAP = {
  Home: '首 页',
  Week: '周视图',
  Month: '月视图',
} as const;

export type FirstPage = keyof typeof FIRST_PAGE_MAP;
