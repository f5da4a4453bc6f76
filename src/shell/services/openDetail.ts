// Opens a task or a diary day: beside the tabs where there is a panel for it, else as a page.
import { detailPanelStore, type DetailPanelTarget } from './detailPanelStore.ts';
import { rootNavigation } from './rootNavigation.ts';

export const openTaskDetail = (
  taskid: string,
  route: 'TaskDetail' | 'MasterTaskDetail' = 'TaskDetail',
): void => open({ route, taskid });

/** `date`: a time within the day, epoch milliseconds. */
export const openDiaryWrite = (date: number): void => open({ route: 'DiaryWritePage', date });

function open(target: DetailPanelTarget): void {
  const { routes, index } = rootNavigation.getRootState() ?? { routes: [], index: 0 };
  if (detailPanelStore.hostMounted && routes[index]?.name === 'HomeTab') detailPanelStore.open(target);
  else openAsPage(target);
}

/** Also for a panel whose window became too narrow for it. */
export function openAsPage({ route, ...params }: DetailPanelTarget): void {
  rootNavigation.dispatch({ type: 'NAVIGATE', target: { name: route, params } });
}
