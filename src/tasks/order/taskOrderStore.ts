// Where newly added tasks go, as the user chose it: the order of every task list follows.
import { makeAutoObservable, reaction } from 'mobx';
import { savePreference } from '#core/records/preferenceDocs.ts';
import { keepPlacedOrders, readPlacedOrders } from './placedOrders.ts';
import { setCreatedOrderAsc } from './taskSort.ts';

export const TASK_CREATED_ORDER_OPTIONS: readonly { value: boolean; label: string }[] = [
  { value: false, label: '新添加的在上面' },
  { value: true, label: '新添加的在下面' },
];

interface OrderPreference {
  taskCreatedAsc?: boolean | null;
}

class TaskOrderStore {
  /** True puts new tasks at the bottom. */
  createdAsc = false;

  constructor() {
    makeAutoObservable(this, { subscribe: false }, { autoBind: true });
  }

  subscribe = (listener: () => void): (() => void) => reaction(() => this.createdAsc, listener);

  initialize(preference?: OrderPreference | null): void {
    this.apply(preference?.taskCreatedAsc ?? false);
  }

  /** A new value may come from another device. */
  onPreferenceUpdated(preference?: OrderPreference | null): void {
    if (preference) this.initialize(preference);
  }

  /** Saved first: a choice that could not be kept must not show as chosen. What was put in order by hand stays so. */
  setCreatedAsc(value: boolean): void {
    const orders = value === this.createdAsc ? [] : readPlacedOrders();
    if (!savePreference({ taskCreatedAsc: value })) return;
    keepPlacedOrders(orders, value);
    this.apply(value);
  }

  /** The order comes first: whoever hears of the change sorts by it. */
  private apply(value: boolean): void {
    setCreatedOrderAsc(value);
    this.createdAsc = value;
  }
}

export const taskOrderStore = new TaskOrderStore();

interface Navigator {
  navigate(route: string, params?: object): void;
}

/** Shows the setting, picked out on its page. */
export const openTaskOrderSetting = (navigation: Navigator): void =>
  navigation.navigate('FeatureConfigPage', { highlight: 'taskCreatedOrder' });
