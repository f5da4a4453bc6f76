// A page without content yet: nothing leads here.
import { BaseStore } from '#shell/services/BaseStore.ts';
import { screenObserver } from '#shell/services/screenObserver.tsx';

export const DayScreen = screenObserver<BaseStore, object>(BaseStore, () => null);
