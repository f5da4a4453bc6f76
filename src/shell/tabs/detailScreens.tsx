// The pages that open beside the tabs in a wide window, and over them in a narrow one.
import type { ScreenTable } from '#platform/screen/navigation/ScreenTable.ts';
import { onDemand } from '#services/onDemand.tsx';
import type { DetailPanelRoutes } from '#services/openDetail.ts';
import { TaskDetail } from '#taskedit/detail/TaskDetail.tsx';

export const detailScreens: ScreenTable<DetailPanelRoutes> = {
  TaskDetail,
  MasterTaskDetail: onDemand(
    async () => (await import('#taskedit/series/MasterTaskDetail.tsx')).MasterTaskDetail,
  ),
  DiaryWritePage: onDemand(async () => (await import('#diary/write/DiaryWritePage.tsx')).DiaryWritePage),
};
