// A page without content yet: only the developers' page leads here.
import { BaseStore } from '#shell/services/BaseStore.ts';
import { screenObserver } from '#shell/services/screenObserver.tsx';

export const DayScreen = screenObserver<BaseStore, object>(BaseStore, () => null);
