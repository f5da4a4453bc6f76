// The caption above a group of settings.
import css from './SettingGroup.module.css';

export const SettingTips = ({ tips }: { tips: string }) => <h2 className={css.tips}>{tips}</h2>;
