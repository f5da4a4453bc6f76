// Pages that are still to be built, with their titles. Whoever builds one takes it off here and puts it into `routes.tsx`.
export const UNBUILT_ROUTES = {
  CustomThemeListPage: '我的主题',
  CustomThemePage: '自定义主题',
} as const;

export type UnbuiltRoute = keyof typeof UNBUILT_ROUTES;
