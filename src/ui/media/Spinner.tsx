// Turns in a line of text, over a picture, or in place of one, while something is being fetched or made.
import css from './Spinner.module.css';

/** White is for pictures and black pages. */
export const Spinner = ({ color = '#fff' }: { color?: string }) => (
  <span className={css.spinner} style={{ color }} role="progressbar" aria-label="加载中" />
);
