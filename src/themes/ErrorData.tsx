// Stands in place of a theme's page when there is no such theme.
import { NavBar } from '#services/NavBar.tsx';
import css from './ErrorData.module.css';

export const ErrorData = () => (
  <div className={css.page}>
    <NavBar title="数据异常" />
    <p className={css.notice}>数据异常</p>
  </div>
);
