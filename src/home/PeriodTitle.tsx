// The title of the week or month in view. A press leads back to the present one, and says so where there is a way back.
import css from './PeriodTitle.module.css';

interface PeriodTitleProps {
  title: string;
  /** Not for the present week or month. */
  wayBack?: string;
  onPress: () => void;
}

export const PeriodTitle = ({ title, wayBack, onPress }: PeriodTitleProps) => (
  <h1 className={css.title}>
    <button type="button" className={`flush ${css.button}`} onClick={onPress}>
      {title}
      {wayBack && <small className={css.wayBack}>{wayBack}</small>}
    </button>
  </h1>
);
