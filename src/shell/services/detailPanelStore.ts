// Which task or diary day the detail panel shows. A window that is too narrow for it has no panel.
import { makeAutoObservable, observableRef } from 'mobx';
import type { RootRoutes } from './RootRoutes.ts';

/** The pages that the panel can show, with their parameters. */
export type DetailPanelRoutes = Pick<RootRoutes, 'TaskDetail' | 'MasterTaskDetail' | 'DiaryWritePage'>;

export type DetailPanelTarget = {
  [Name in keyof DetailPanelRoutes]: { route: Name } & DetailPanelRoutes[Name];
}[keyof DetailPanelRoutes];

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
}

export const detailPanelStore = new DetailPanelStore();
