// Opens a task or a diary day: beside the tabs where there is a panel for it, else as a page.
import { makeAutoObservable, observableRef } from 'mobx';
import { rootNavigation, type RootRoutes } from './RootRoutes.ts';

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

/** The pages that the panel can show, with their parameters. */
export type DetailPanelRoutes = Pick<RootRoutes, 'TaskDetail' | 'MasterTaskDetail' | 'DiaryWritePage'>;

export type DetailPanelTarget = {
  [Name in keyof DetailPanelRoutes]: { route: Name } & DetailPanelRoutes[Name];
}[keyof DetailPanelRoutes];

/** Which task or diary day the detail panel shows. A window that is too narrow for it has no panel. */
class DetailPanelStore {
  /** A panel is there to take targets. */
  hostMounted = false;
  /** null: closed. */
  target: DetailPanelTarget | null = null;

  constructor() {
    makeAutoObservable(this, { target: observableRef }, { autoBind: true });
  }

  setHostMounted(flag: boolean): void {
    this.hostMounted = flag;
    if (!flag) this.target = null;
  }

  open(target: DetailPanelTarget): void {
    this.target = target;
  }

  close(): void {
    this.target = null;
  }

  /** A new repeat has put another task in the place of the one that the panel was opened for. */
  follow(before: string, after: string): void {
    if (this.target && 'taskid' in this.target && this.target.taskid === before)
      this.target = { ...this.target, taskid: after };
  }
}

export const detailPanelStore = new DetailPanelStore();
