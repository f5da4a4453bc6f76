// Turns over a picture, or in place of one, while something is being fetched or made.
import css from './Spinner.module.css';

export const Spinner = () => <span className={css.spinner} role="progressbar" aria-label="加载中" />;
