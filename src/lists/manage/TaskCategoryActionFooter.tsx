// The way out at the foot of the manage-list sheet: who has made the list deletes it, everybody else leaves it.
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { askAboutList } from '#lists/askAboutList.ts';
import { deleteListService, quitListService, syncLists } from '#lists/listCalls.ts';
import { usePureTaskList } from '#lists/listQueries.ts';
import { useStores, useUser } from '#services/useStores.ts';
import { ZButton } from '#ui/controls/ZButton.tsx';
import { showToastSuccess } from '#ui/overlays/showToast.ts';

/** Layout pixels between the button and what the system covers. */
const ROOM_BELOW = 16;

export function TaskCategoryActionFooter({ eid }: { eid: string }) {
  const { pureTaskList: list } = usePureTaskList(eid);
  const user = useUser();
  const { dialogStore } = useStores();
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  if (!list) return null;
  const way = list.createdBy?._id === user._id ? DELETE : QUIT;
  return (
    <div style={{ padding: `8px 0 ${insetBottom + ROOM_BELOW}px` }}>
      <ZButton
        title={way.title}
        onPress={() => askAboutList(dialogStore, way.title, list, () => void leave(eid, way))}
      />
    </div>
  );
}

const DELETE = { title: '删除清单', call: deleteListService, done: '已删除清单' } as const;
const QUIT = { title: '退出清单', call: quitListService, done: '已退出清单' } as const;

async function leave(eid: string, { call, done }: typeof DELETE | typeof QUIT): Promise<void> {
  const { success } = await call({ eid });
  if (!success) return;
  showToastSuccess({ text1: done });
  void syncLists();
}
