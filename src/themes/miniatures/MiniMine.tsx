// The profile with a few of its rows.
import { IconFont } from '#ui/icons/IconFont.tsx';
import { MiniPadFrame, MiniPhone, type MiniScreenProps } from './MiniFrame.tsx';
import css from './MiniMine.module.css';

/**
 * Shows a sample user above grouped rows, inside the frame that the layout calls for. Each inner
 * list becomes one group, keyed by its first title, so first titles must differ.
 */
const GROUPS = [['主题', '偏好设置'], ['隐私与安全']];

export function MiniMine({ layout = 'phone', ...frame }: MiniScreenProps) {
  // Both frames accept the same props, so the content is written once for the two layouts.
  const Frame = layout === 'pad' ? MiniPadFrame : MiniPhone;
  return (
    <Frame {...frame} tab="mine">
      <div className={css.user}>
        <span className={css.avatar}>
          <IconFont name="icon_avatar" size={28} />
        </span>
        <div>
          Pelune
          <div className={css.synced}>刚刚同步</div>
        </div>
      </div>
      {GROUPS.map((rows) => (
        <div key={rows[0]} className={css.group}>
          {rows.map((title) => (
            <div key={title} className={css.row}>
              {title}
              <IconFont name="icon_right" size={14} color="var(--gray)" />
            </div>
          ))}
        </div>
      ))}
    </Frame>
  );
}
