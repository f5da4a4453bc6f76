// A task's page, which shows no wallpaper.
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { MiniFrame, type MiniScreenProps } from './MiniFrame.tsx';
import css from './MiniTaskDetail.module.css';

/**
 * Draws a title and a column of empty blocks in a plain frame. Without the phone frame's padding,
 * the title itself has to keep clear of the status bar, by the top inset.
 */
export const MiniTaskDetail = (frame: Omit<MiniScreenProps, 'layout'>) => (
  <MiniFrame {...frame} isPlain>
    <div className={css.title} style={{ marginTop: useSafeAreaStore(({ top }) => top) }}>
      任务详情
    </div>
    <div className={css.block} />
    <div className={css.block} />
    <div className={css.block} />
    <div className={`${css.block} ${css.high}`} />
    <div className={css.block} />
  </MiniFrame>
);
