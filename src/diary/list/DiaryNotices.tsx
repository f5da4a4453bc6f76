// What the diary list shows in place of entries: that there are none yet, or that they are locked.
import { ZButton } from '#ui/controls/ZButton.tsx';
import { DiaryIcon, LockIcon } from '#ui/icons/outlineIcons.ts';
import css from './DiaryNotices.module.css';

interface DiaryEmptyViewProps {
  /** Layout pixels that the bars at the lower edge cover. */
  bottomInset: number;
  onPress: () => void;
}

export const DiaryEmptyView = ({ bottomInset, onPress }: DiaryEmptyViewProps) => (
  <div className={css.notice} style={{ paddingBottom: bottomInset }}>
    <span className={css.icon} style={{ width: 96, height: 96 }}>
      <DiaryIcon size={48} color="var(--main)" />
    </span>
    <h2>还没有日记</h2>
    <p>记录此刻的心情，写下你的第一篇日记吧</p>
    <ZButton title="写日记" style={{ width: 160, height: 46 }} onPress={onPress} />
  </div>
);

export const DiaryLockedView = ({ onUnlock }: { onUnlock: () => void }) => (
  <div className={css.notice}>
    <span className={css.icon} style={{ width: 64, height: 64 }}>
      <LockIcon size={28} color="var(--main)" />
    </span>
    <h2>日记已锁定</h2>
    <p>解锁后可查看全部日记</p>
    <ZButton title="解锁日记" style={{ width: 'min(280px, 100%)' }} onPress={onUnlock} />
  </div>
);
