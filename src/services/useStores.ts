// The stores that screens share, and how screens reach them. Code that is no screen finds them in `Shared.baseStore`.
import { createContext, useContext } from 'react';
import type { StoreContext } from '#core/ports.ts';
import type { User } from '#core/schema/User.ts';
import { port } from '#platform/port.ts';
import { THEME_MAIN } from '#ui/theme/palettes.ts';
import { makeThemeI, type ThemeRecord } from '#ui/theme/ThemeRecord.ts';
import { BottomModalStore, BottomSheetStore } from '#services/dialogs/BottomSheetStore.ts';
import { CategoryListStore } from '#services/dialogs/CategoryListStore.ts';
import { CustomDialogStore, DialogStore } from '#services/dialogs/DialogStore.ts';
import { DateStore, TaskCreateStore, TaskListStore } from '#services/dialogs/taskSheetStores.ts';

// Other subsystems own these two: no more of them stands here than screens need.

interface DiaryLockStore {
  /** No word of the diary may be in the page. */
  readonly isLocked: boolean;
}

interface FeatureConfigStore {
  readonly showEisenhowerInDrawer: boolean;
  readonly showAnniversaryInDrawer: boolean;
  readonly showDiaryCardInTaskList: boolean;
}

/** What the shell brings along for a user. */
interface UserStores {
  readonly user: User | null;
  readonly diaryLockStore: DiaryLockStore;
  readonly featureConfigStore: FeatureConfigStore;
}

declare module '#core/ports.ts' {
  interface StoreContext extends UserStores {
    readonly categoryListStore: CategoryListStore;
    readonly taskCreateStore: TaskCreateStore;
    readonly taskListStore: TaskListStore;
    readonly dateStore: DateStore;
    readonly bottomSheetStore: BottomSheetStore;
    readonly bottomModalStore: BottomModalStore;
    readonly dialogStore: DialogStore;
    readonly customDialogStore: CustomDialogStore;
    /** Observable, as is the whole record: what reads them in a MobX observer renders again after a switch. */
    readonly theme: ThemeColors;
    readonly themefull: ThemeRecord;
  }
}

/** They live as long as the signed-in user's screens. `activeTheme` is observable, as `useTheme` gives it. */
export const createStoreContext = (
  userStores: UserStores,
  activeTheme: { readonly record: ThemeRecord },
): StoreContext => ({
  ...userStores,
  categoryListStore: new CategoryListStore(),
  taskCreateStore: new TaskCreateStore(),
  taskListStore: new TaskListStore(),
  dateStore: new DateStore(),
  bottomSheetStore: new BottomSheetStore(),
  bottomModalStore: new BottomModalStore(),
  dialogStore: new DialogStore(),
  customDialogStore: new CustomDialogStore(),
  get theme() {
    return activeTheme.record.colors;
  },
  get themefull() {
    return activeTheme.record;
  },
});

/** For what shows before anybody is signed in. The stores of other subsystems throw there when they are used. */
export const storesWithoutUser = createStoreContext(
  {
    user: null,
    diaryLockStore: port<DiaryLockStore>('diaryLockStore'),
    featureConfigStore: port<FeatureConfigStore>('featureConfigStore'),
  },
  { record: makeThemeI(THEME_MAIN) },
);

export const storeContext = createContext<StoreContext>(storesWithoutUser);

export const useStores = (): StoreContext => useContext(storeContext);

/** For screens that only a signed-in user sees. */
export function useUser(): User {
  const { user } = useStores();
  if (!user) throw new Error('This screen needs a signed-in user.');
  return user;
}
