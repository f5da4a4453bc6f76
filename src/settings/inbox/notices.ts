// What a notice of the inbox says.
import type { Plain } from '#core/records/plainData.ts';
import type { ListNotification } from '#core/schema/ListNotification.ts';

/** A notice or its plain copy. */
export type Notice = Pick<
  Plain<ListNotification>,
  'type' | 'title' | 'content' | 'actionUrl' | 'category' | 'createUser'
> & { readonly createdAt?: Date | string | null };

/** `type` of a notice. From the first announcement on, all are announcements. */
export const ListNotificationType = {
  APPLIED: 0,
  JOINED: 1,
  REJECTED: 2,
  DELETED: 3,
  REMOVED: 4,
  ANNOUNCEMENT_TEXT: 1000,
  ANNOUNCEMENT_LINK: 1001,
} as const;

const LABELS = ['申请加入清单', '成功加入清单', '被拒绝加入清单', '清单已被删除', '被移出清单'];

export const isAnnouncement = ({ type }: Pick<Notice, 'type'>): boolean =>
  type >= ListNotificationType.ANNOUNCEMENT_TEXT;

/** The notice in one line. */
export function describeNotice(notice: Notice): string {
  const { type, title, content, category } = notice;
  if (!isAnnouncement(notice)) return `${LABELS[type] ?? '未知类型'}：${category.categoryName ?? ''}`;
  return [title, content].filter(Boolean).join(': ') || '系统公告';
}

/** Paragraphs with an empty line between them, each indented by two characters, however they were written. */
export const formatAnnouncementText = (text?: string | null): string =>
  (text ?? '')
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean)
    .map((line) => `\u3000\u3000${line}`)
    .join('\n\n');
