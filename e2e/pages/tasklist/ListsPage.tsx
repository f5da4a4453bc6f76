// The user's lists, to be put in order by finger.
import { deleteModel } from '#core/records/recordLayer.ts';
import { createEasyTaskListDoc } from '#core/records/taskListDocs.ts';
import { TaskCategory } from '#core/schema/TaskCategory.ts';
import { updateTaskListSorted } from '#lists/listOrder.ts';
import { useMainCategoryList } from '#lists/listQueries.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { DraggableList } from '#tasklist/drag/DraggableList.tsx';
import { makePositionInfoFromTaskCategoryDrawer } from '#tasklist/drag/positionInfo.ts';

/**
 * Fills the database with sample lists and shows the main ones as rows to drag, with a drop
 * handled by `updateTaskListSorted`. `addSampleLists` also installs `receiveLists`, so a test has
 * to wait for it before calling that.
 */
declare global {
  /** As if a sync had brought a list that comes first, and taken another away. */
  var receiveLists: (first: string, gone: string) => void;
}

const addList = (title: string, sorted: number) =>
  createEasyTaskListDoc({ _id: newObjectId(), title, sorted, createdAt: new Date() });

export function addSampleLists(database: Database): void {
  // Sort values run from 0 to 230 in steps of ten, in the order of the titles.
  database.write(() => Array.from({ length: 24 }, (_, index) => addList(`清单 ${index}`, index * 10)));
  globalThis.receiveLists = (first, gone) =>
    database.write(() => {
      // Lower than the 0 of the first sample, so it comes before the samples as they were added.
      // The deletion shares the same write.
      addList(first, -10);
      database.objects(TaskCategory).filtered('title == $0', gone).items.forEach(deleteModel);
    });
}

const ROW = { height: 44, padding: 12, borderRadius: 8, background: 'var(--surface)' };

export const ListsPage = () => (
  <DraggableList
    items={useMainCategoryList()}
    getInfo={makePositionInfoFromTaskCategoryDrawer}
    renderRow={renderList}
    onDrop={updateTaskListSorted}
    marginSide={16}
    ListFooterComponent={<p style={ROW}>添加</p>}
  />
);

/**
 * Defined after `ListsPage`, yet ready in time: the name is read when the component renders, after
 * the module has run.
 */
const renderList = ({ title }: { title: string }) => <div style={ROW}>{title}</div>;
