// A row that does something at once, and says so while it takes its time.
import { GenericSettingCell } from './GenericSettingCell.tsx';
import css from './RunCell.module.css';

interface RunCellProps {
  title: string;
  isRunning: boolean;
  onPress: () => void;
}

export const RunCell = ({ title, isRunning, onPress }: RunCellProps) => (
  <GenericSettingCell
    title={title}
    showArrow={false}
    renderRight={() => (
      <span className={css.run} data-busy={isRunning}>
        {isRunning ? '执行中…' : '执行'}
      </span>
    )}
    onPress={isRunning ? undefined : onPress}
  />
);
