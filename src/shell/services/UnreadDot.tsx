// The dot on a button behind which unread messages wait. The button must be positioned.
import { useHasNoReadNoti } from './useHasNoReadNoti.ts';
import css from './UnreadDot.module.css';

/** `right`: layout pixels from the button's edge. */
export const UnreadDot = ({ right }: { right: number }) =>
  useHasNoReadNoti() && <span className={css.dot} style={{ right }} role="img" aria-label="有未读消息" />;
