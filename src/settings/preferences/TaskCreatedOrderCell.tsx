// Where newly added tasks go. The order menus of the task lists lead here and have the row pointed out.
import { observer } from 'mobx-react-lite';
import { GenericSettingCell } from '#ui/settings/GenericSettingCell.tsx';
import { SettingGroup } from '#ui/settings/SettingGroup.tsx';
import { useStores } from '#services/useStores.ts';
import { TASK_CREATED_ORDER_OPTIONS, taskOrderStore } from '#tasks/order/taskOrderStore.ts';
import { OptionsSheet } from './OptionsSheet.tsx';
import css from './TaskCreatedOrderCell.module.css';

/**
 * Shows the present order of tasks as a row, and opens a sheet to change it. Both read
 * taskOrderStore.createdAsc, so what the sheet writes comes back to the row through the store and
 * no callback is needed between them.
 */
export const TaskCreatedOrderCell = observer(function TaskCreatedOrderCell({
  highlighted,
}: {
  /**
   * Adds the light layer inside the group, which is positioned relative for its sake. It changes
   * nothing in how the row works.
   */
  highlighted: boolean;
}) {
  const { bottomModalStore } = useStores();
  const close = () => void bottomModalStore.hide();
  const choose = () =>
    bottomModalStore.show({
      contentHeight: [250],
      modalProps: { label: '任务排序' },
      renderContent: () => (
        <OptionsSheet
          title="任务排序"
          note="时间相同的任务和子任务按添加顺序排列，拖动过的顺序会保留"
          renderRight={() => (
            <button type="button" onClick={close}>
              关闭
            </button>
          )}
          options={TASK_CREATED_ORDER_OPTIONS}
          getSelected={() => taskOrderStore.createdAsc}
          onSelect={(value) => {
            taskOrderStore.setCreatedAsc(value);
            close();
          }}
        />
      ),
    });
  // The assertion holds as long as createdAsc equals the value of one of the options. Without a
  // match, reading the label below would throw.
  const chosen = TASK_CREATED_ORDER_OPTIONS.find(({ value }) => value === taskOrderStore.createdAsc)!;
  return (
    <SettingGroup style={{ position: 'relative' }}>
      {highlighted && <div className={css.light} />}
      <GenericSettingCell title="任务排序" detail={chosen.label} onPress={choose} />
    </SettingGroup>
  );
});
