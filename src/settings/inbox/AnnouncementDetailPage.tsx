// One announcement of the makers.
import { getYMDHM } from '#core/dates/dateText.ts';
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import { BaseStore } from '#services/BaseStore.ts';
import type { RootRoutes } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import css from './AnnouncementDetailPage.module.css';
import { formatAnnouncementText, ListNotificationType, type Notice } from './notices.ts';

/**
 * Types without an entry, such as 1002, are still announcements and fall back to 系统公告 below.
 */
const KINDS: Record<number, string> = {
  [ListNotificationType.ANNOUNCEMENT_TEXT]: '文本公告',
  [ListNotificationType.ANNOUNCEMENT_LINK]: '链接公告',
};

/**
 * The notice arrives whole in the route's parameters, as the plain copy that the inbox makes. The
 * page looks up no record, so later changes to the notice don't show here.
 */
export const AnnouncementDetailPage = screenObserver<
  BaseStore,
  ScreenProps<RootRoutes, 'AnnouncementDetailPage'>
>(BaseStore, ({ route }) => <Announcement item={route.params.item} />, {
  navProps: { title: '公告详情' },
  showSafeBottom: true,
});

/**
 * Missing fields leave out their element. The address is shown as plain text, and just for a link
 * announcement that has one. The paragraphs of `content` come as one string with line breaks in
 * it, so `<p>` depends on a style that keeps white space.
 */
function Announcement({ item: { type, title, content, actionUrl, createdAt } }: { item: Notice }) {
  return (
    <div className={`scroller ${css.page}`}>
      <header className={css.card}>
        <span className={css.makers}>公</span>
        <div className={css.sender}>
          系统消息
          <small>{KINDS[type] ?? '系统公告'}</small>
        </div>
        {createdAt && <time>{getYMDHM(createdAt)}</time>}
      </header>
      <article className={css.card}>
        {title && <h2>{title}</h2>}
        {content && <p>{formatAnnouncementText(content)}</p>}
        {type === ListNotificationType.ANNOUNCEMENT_LINK && actionUrl && (
          <footer>
            相关链接:
            <span className={css.address}>{actionUrl}</span>
          </footer>
        )}
      </article>
    </div>
  );
}
