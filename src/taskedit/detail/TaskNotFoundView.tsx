// Stands in the place of a task that is gone.
import { NavBar } from '#services/NavBar.tsx';
import { ZButton } from '#ui/controls/ZButton.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './TaskNotFoundView.module.css';
import type { TaskNavigation } from './useTaskWithLoading.ts';

export const TaskNotFoundView = ({ navigation }: { navigation: TaskNavigation }) => (
  <>
    <NavBar title="任务详情" />
    <div className={css.notice}>
      <span className={css.disc}>
        <IconFont name="icon_error" size={28} />
      </span>
      该任务可能已被删除或不存在
      <ZButton title="返回" style={{ width: 160 }} onPress={navigation.goBack} />
    </div>
  </>
);
