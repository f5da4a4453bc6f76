// The quick create sheet with its pickers. The shell mounts it once; `taskCreateStore` opens it.
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { viewport } from '#platform/screen/window/viewport.ts';
import { moveTargetOf } from '#lists/useCategoryFromTask.ts';
import type { CategoryListStore } from '#shell/services/dialogs/CategoryListStore.ts';
import type { DateStore } from '#shell/services/outsideStores.ts';
import { useStores } from '#shell/services/useStores.ts';
import { uiStore } from '#tasklist/uiStore.ts';
import { CommonTrueSheet } from '#ui/overlays/CommonTrueSheet.tsx';
import { levelStore } from '#taskedit/levels/levelStore.ts';
import { CreateTaskModal, vocabularyOf } from './CreateTaskModal.tsx';
import { NewTaskDraft, NO_SCHEDULE } from './NewTaskDraft.ts';

export const HomeModal = observer(function HomeModal() {
  const { taskCreateStore, dateStore, categoryListStore } = useStores();
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  const [draft] = useState(() => new NewTaskDraft());

  return (
    <CommonTrueSheet
      mRef={(handle) => {
        taskCreateStore.taskCreateRef = handle && {
          show: (start) => void handle.present(() => draft.begin(start)),
          hide: () => void handle.dismiss(),
        };
      }}
      label="新建任务"
      contentContainerStyle={{ paddingBottom: insetBottom }}
      // Whatever else closes the sheet, a reminder or "back", leaves the title for the next time.
      onDismiss={(byFinger) => {
        if (byFinger) draft.setTitle('');
      }}
    >
      <CreateTaskModal
        draft={draft}
        onPressDate={dateStore.dateModalRef ? () => pickSchedule(draft, dateStore) : undefined}
        onPressLevel={() => pickLevel(draft)}
        onPressTag={uiStore.tagModalRef ? () => pickTag(draft) : undefined}
        onPressList={() => pickList(draft, categoryListStore)}
        onSubmitEditing={(keepOpen) => {
          if (draft.submit() && !keepOpen) taskCreateStore.hide();
        }}
      />
    </CommonTrueSheet>
  );
});

function pickSchedule(draft: NewTaskDraft, dateStore: DateStore): void {
  viewport.dismissKeyboard();
  const { time, isWhole, repeatInfo, endDate, reminderConfig } = draft.choices;
  dateStore.setCallBack((result) => draft.choose(result));
  dateStore.show({ time: time ?? new Date(), isWhole, repeatInfo, endDate, reminderConfig });
  dateStore.onPressCleanTime = () => draft.choose(NO_SCHEDULE);
}

function pickLevel(draft: NewTaskDraft): void {
  viewport.dismissKeyboard();
  const { level, source } = draft.choices;
  levelStore.showLevel({
    level,
    type: vocabularyOf(source),
    onPressItem: (picked) => draft.choose({ level: picked }),
  });
}

function pickTag(draft: NewTaskDraft): void {
  viewport.dismissKeyboard();
  uiStore.showTagModal({ tagId: draft.choices.tag?._id ?? null }, (tag) => draft.choose({ tag }));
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
      categoryListStore.hide();
    },
  });
}
