// Two sheets over the home screen, for the colours that show only there.
import type { ReactNode } from 'react';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { MiniFrame, type MiniScreenProps } from './MiniFrame.tsx';
import { MiniHome } from './MiniHome.tsx';
import css from './MiniSheets.module.css';

/**
 * Lays a sheet over a miniature home screen by stacking two frames that get the same scale and
 * border colour, so both have the same size. The upper frame leaves out the wallpaper, as the home
 * screen below already brings its own. The exported components differ only in what they put on the
 * sheet: a field with a button, or a titled group of rows.
 */
type MiniSheetProps = Omit<MiniScreenProps, 'layout'>;

const Sheet = ({ children, ...frame }: MiniSheetProps & { children: ReactNode }) => (
  <div className={css.stack}>
    <MiniHome {...frame} />
    <MiniFrame {...frame} isPlain className={css.cover}>
      <div className={css.sheet}>{children}</div>
    </MiniFrame>
  </div>
);

export const MiniModal = (frame: MiniSheetProps) => (
  <Sheet {...frame}>
    <div className={css.field}>这里是占位文字</div>
    <div className={css.button}>禁用按钮</div>
  </Sheet>
);

export const MiniModalSeparator = (frame: MiniSheetProps) => (
  <Sheet {...frame}>
    <div className={css.title}>分割线</div>
    <div className={css.group}>
      {['功能一', '功能二', '功能三'].map((title) => (
        <div key={title} className={css.row}>
          {title}
          <IconFont name="icon_right" size={20} color="var(--gray)" />
        </div>
      ))}
    </div>
  </Sheet>
);
