// A page without content yet: only the developers' page leads here.
import { BaseStore } from '#services/BaseStore.ts';
import { screenObserver } from '#services/screenObserver.tsx';

export const DayScreen = screenObserver<BaseStore, object>(BaseStore, () => null);
