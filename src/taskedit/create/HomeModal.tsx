// The quick create sheet with its pickers. The shell mounts it once; `taskCreateStore` opens it.
import { observer } from 'mobx-react-lite';
import { useEffect, useLayoutEffect, useState } from 'react';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { viewport } from '#platform/screen/window/viewport.ts';
import { moveTargetOf } from '#lists/useCategoryFromTask.ts';
import type { CategoryListStore } from '#services/dialogs/CategoryListStore.ts';
import type { DateStore } from '#services/dialogs/taskSheetStores.ts';
import { useStores, useUser } from '#services/useStores.ts';
import { uiStore } from '#tasklist/uiStore.ts';
import { CommonTrueSheet } from '#ui/overlays/CommonTrueSheet.tsx';
import { levelStore } from '#taskedit/levels/levelStore.ts';
import { CreateTaskModal, vocabularyOf } from './CreateTaskModal.tsx';
import { NewTaskDraft, NO_SCHEDULE } from './NewTaskDraft.ts';

export const HomeModal = observer(function HomeModal() {
  const { taskCreateStore, dateStore, categoryListStore } = useStores();
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  const [draft] = useState(() => new NewTaskDraft());
  const { _id: userId } = useUser();
  useEffect(() => draft.open(userId), [draft, userId]);
  const { request } = taskCreateStore;
  useLayoutEffect(() => {
    if (request) draft.begin(request);
  }, [draft, request]);

  return (
    <CommonTrueSheet
      ref={taskCreateStore.attach}
      label="新建任务"
      contentContainerStyle={{ paddingBottom: insetBottom }}
      // Whatever else closes the sheet, a reminder or "back", leaves the title for the next time.
      onDismiss={(byFinger) => {
        if (byFinger) draft.setTitle('');
      }}
    >
      <CreateTaskModal
        draft={draft}
        onPressDate={() => pickSchedule(draft, dateStore)}
        onPressLevel={() => pickLevel(draft)}
        onPressTag={() => pickTag(draft)}
        onPressList={() => pickList(draft, categoryListStore)}
        onSubmitEditing={(keepOpen) => {
          if (draft.submit() && !keepOpen) void taskCreateStore.hide();
        }}
      />
    </CommonTrueSheet>
  );
});

function pickSchedule(draft: NewTaskDraft, dateStore: DateStore): void {
  viewport.dismissKeyboard();
  const { time, isWhole, repeatInfo, endDate, reminderConfig } = draft.choices;
  dateStore.show({
    start: { time: time ?? new Date(), isWhole, repeatInfo, endDate, reminderConfig },
    onPressSure: (schedule) => draft.choose(schedule),
    onPressCleanTime: () => draft.choose(NO_SCHEDULE),
  });
}

function pickLevel(draft: NewTaskDraft): void {
  viewport.dismissKeyboard();
  const { level, source } = draft.choices;
  levelStore.show({
    level,
    type: vocabularyOf(source),
    onPressItem: (picked) => draft.choose({ level: picked }),
  });
}

function pickTag(draft: NewTaskDraft): void {
  viewport.dismissKeyboard();
  uiStore.tagModal.show({ tagId: draft.choices.tag?._id, onPressTag: (tag) => draft.choose({ tag }) });
}

function pickList(draft: NewTaskDraft, categoryListStore: CategoryListStore): void {
  viewport.dismissKeyboard();
  const { categoryId, subCategoryId } = draft.choices;
  categoryListStore.show({
    mainCategoryId: categoryId ?? '',
    subCategoryId: subCategoryId ?? '',
    onPressItem(item) {
      const { listId, subListId } = moveTargetOf(item);
      draft.choose({ categoryId: listId ?? null, subCategoryId: subListId ?? null });
      void categoryListStore.hide();
    },
  });
}
