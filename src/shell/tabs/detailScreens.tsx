// The pages that open beside the tabs in a wide window, and over them in a narrow one.
import type { ScreenTable } from '#platform/screen/navigation/ScreenTable.ts';
import { UnbuiltPage } from '#shell/navigation/UnbuiltPage.tsx';
import type { DetailPanelRoutes } from '#shell/services/openDetail.ts';

export const detailScreens: ScreenTable<DetailPanelRoutes> = {
  TaskDetail: UnbuiltPage,
  MasterTaskDetail: UnbuiltPage,
  DiaryWritePage: UnbuiltPage,
};
