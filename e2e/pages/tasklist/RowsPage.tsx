// Rows and the head of a task's page as other screens show them.
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { TaskType } from '#core/dates/getDateStr.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { Task } from '#core/schema/Task.ts';
import { useDatabase } from '#platform/objectdb/useDatabase.ts';
import { TaskCell } from '#tasklist/cell/TaskCell.tsx';
import { TaskTitleInput } from '#tasklist/cell/TaskTitleInput.tsx';
import { toTaskRef } from '#tasks/TaskRef.ts';
import { TaskService } from '#tasks/TaskService.ts';

/**
 * Shows the first active task as an editable title with a status toggle, and below it a search
 * field whose matches appear as task cells. Changes go through `TaskService`, which is given a
 * reference to the task instead of the record.
 */
const CONTENT = { padding: '12px 16px' };

/**
 * `observer` draws the page again when a MobX observable it has read changes.
 */
export const RowsPage = observer(function RowsPage() {
  const [word, setWord] = useState('');
  const tasks = activeObjects(useDatabase(), Task);
  // Needs at least one active task: with none, `first` is undefined and reading its title throws.
  const [first] = tasks.items;
  // Both places take the same $0, so a match in either the title or the detail is enough.
  const found = tasks.filtered('title CONTAINS $0 OR detail CONTAINS $0', word).items;
  return (
    <div style={{ display: 'grid', gap: 10, padding: '80px 0' }}>
      <TaskTitleInput
        task={first!}
        title={first!.title}
        onChangeStatus={() => TaskService.toggleStatus(toTaskRef(first!))}
        onEditText={(title) => TaskService.update(toTaskRef(first!), { title })}
        style={{ margin: '0 28px' }}
      />
      <input aria-label="搜索" value={word} onChange={(event) => setWord(event.target.value)} />
      {word !== '' &&
        found.map((task) => (
          <TaskCell
            key={task._id}
            task={task}
            type={TaskType.today}
            highlightWords={[word]}
            contentStyle={CONTENT}
          />
        ))}
    </div>
  );
});
