// The inbox: what happened in shared lists, and what the makers have to say.
import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { getNetAvatar } from '#account/avatars/avatars.ts';
import { getYMDHM } from '#core/dates/dateText.ts';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { toJSONPure } from '#core/records/plainData.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { hasReadListNotiFromIds, queryEasyTaskListDoc } from '#core/records/taskListDocs.ts';
import { ListNotification } from '#core/schema/ListNotification.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { isObjectId } from '#platform/objectdb/objectId.ts';
import { useDatabase, useResults } from '#platform/objectdb/useDatabase.ts';
import { BaseStore } from '#services/BaseStore.ts';
import { useDrawerContext } from '#services/home/DrawerStore.ts';
import { openListAtHome } from '#services/home/openListAtHome.ts';
import { NavBar } from '#services/NavBar.tsx';
import { rootNavigation } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { useUser } from '#services/useStores.ts';
import { syncHandler } from '#sync/syncHandler.ts';
import { SyncManager } from '#sync/SyncManager.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { Avatar } from '#ui/media/Avatar.tsx';
import { Loading } from '#ui/overlays/Loading.tsx';
import { showToastError } from '#ui/overlays/showToast.ts';
import css from './NotificationListPage.module.css';
import { describeNotice, isAnnouncement, ListNotificationType } from './notices.ts';

/** Pixels, three for each on the screen. */
const AVATAR_HEIGHT = 120;

/**
 * The safe area is switched off here because `Inbox` adds the bottom inset to the padding of its
 * scroller. With an inset of 34 the last notice ends 46 above the edge, while the list can still
 * scroll beneath it.
 */
export const NotificationListPage = screenObserver(BaseStore, () => <Inbox />, { showSafeBottom: false });

/**
 * Draws the stored notices of the current user and asks once, on mounting, for newer ones. A press
 * runs through `press`, which marks the notice and then opens either the announcement or, by way
 * of `openList`, the shared list.
 */
const Inbox = observer(function Inbox() {
  const database = useDatabase();
  const drawer = useDrawerContext();
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  const own = activeObjects(database, ListNotification).filtered('userId == $0', useUser()._id);
  const notices = useResults(own.sorted('createdAt', true)).items;
  useEffect(() => {
    // Without a network the page shows what is there.
    SyncManager.getInstance()
      .syncModel('ListNotification')
      .catch((error: unknown) => AppLogger.warn('消息同步失败:', error));
  }, []);

  // One write covers the whole batch, be it the single notice of a press or the unread ones of the
  // button in the bar.
  const markAsRead = (ids: readonly string[]) => database.write(() => hasReadListNotiFromIds(ids));
  const press = (notice: ListNotification) => {
    // Marked before it is decided where the press leads, so the dot also goes for a notice that
    // opens nothing or whose list can't be found.
    markAsRead([notice._id]);
    if (isAnnouncement(notice)) {
      // The page gets a plain copy, not the live record, so what it shows doesn't depend on the
      // record staying as it is.
      rootNavigation.navigate('AnnouncementDetailPage', { item: toJSONPure(notice) });
      return;
    }
    // Reached by notices about lists alone. A missing or malformed id ends the press here, without
    // a message.
    const { categoryId } = notice.category;
    if (!LEADS_NOWHERE.includes(notice.type) && isObjectId(categoryId))
      void openList(categoryId, notice.type);
  };
  // The list may be newer than the last sync, for instance when the user has just been let in. If
  // it isn't stored here, it is fetched first; if that fails, this ends quietly, since nobody can
  // say then whether the list exists.
  const openList = async (id: string, type: number) => {
    if (!queryEasyTaskListDoc(id) && !(await fetchNews())) return;
    // Looked up again because the sync may have brought it. Still missing after a sync that
    // worked, the list is reported as not existing.
    if (queryEasyTaskListDoc(id)) {
      // For an application to join, type 0, the list opens with `initShowActionModal` set; for
      // type 1 the flag is false.
      openListAtHome(drawer, id, { initShowActionModal: type === ListNotificationType.APPLIED });
    } else showToastError({ text1: '清单不存在' });
  };
  // The button in the bar passes on just the ids not yet read, so notices already marked aren't
  // written again.
  return (
    <>
      <NavBar
        title="消息"
        renderRightView={() => (
          <button
            type="button"
            className={css.readAll}
            onClick={() => markAsRead(notices.filter(({ hasRead }) => !hasRead).map(({ _id }) => _id))}
          >
            全部已读
          </button>
        )}
      />
      <div className={`scroller ${css.page}`} style={{ paddingBottom: insetBottom + 12 }}>
        {notices.map((notice) => (
          <NotificationCell key={notice._id} item={notice} onPress={press} />
        ))}
      </div>
    </>
  );
});

/**
 * After these the user has no list to open. `press` runs long after the module has loaded, so the
 * constant may stand below the component that uses it.
 */
const LEADS_NOWHERE: readonly number[] = [
  ListNotificationType.REJECTED,
  ListNotificationType.DELETED,
  ListNotificationType.REMOVED,
];

/** False when the sync has failed, and has said so itself: nothing is known then of a list that isn't here. */
async function fetchNews(): Promise<boolean> {
  // `onError` turns this to false. The outcome is read from here, not from what `sync` returns.
  let isFetched = true;
  Loading.show();
  await syncHandler.sync({ forceSync: true, hideToast: true, onError: () => (isFetched = false) });
  Loading.hide();
  return isFetched;
}

/**
 * The cell gives its own `item` back through `onPress`, so a single handler serves the whole list.
 */
interface NotificationCellProps {
  item: ListNotification;
  onPress: (item: ListNotification) => void;
}

/**
 * `createUser.avatar` and `createUser.name` are read for list notices alone. An announcement shows
 * the makers' sign and a fixed name in their place, so it needs no sender.
 */
const NotificationCell = observer(function NotificationCell({ item, onPress }: NotificationCellProps) {
  const isFromMakers = isAnnouncement(item);
  const { createUser, createdAt, hasRead } = item;
  return (
    <PressableOpacity className={css.notice} onPress={() => onPress(item)}>
      {isFromMakers ? (
        <span className={css.makers}>公</span>
      ) : (
        <Avatar src={getNetAvatar(createUser.avatar, AVATAR_HEIGHT)} />
      )}
      <span className={css.text}>
        <span className={css.sender}>
          <span className={css.name}>{isFromMakers ? '系统消息' : createUser.name}</span>
          {createdAt && <time>{getYMDHM(createdAt)}</time>}
        </span>
        <span className={css.content}>{describeNotice(item)}</span>
      </span>
      {!hasRead && <span className={css.dot} role="img" aria-label="未读" />}
    </PressableOpacity>
  );
});
