// The tag picker: "无标签" and all tags of the user, which can be made, changed and deleted here too. The shell mounts it
// once; `uiStore` opens it.
import { observer } from 'mobx-react-lite';
import { MARGIN_16 } from '#core/constants.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import type { Tag } from '#core/schema/Tag.ts';
import { useResults } from '#platform/objectdb/useDatabase.ts';
import { useWindowSize } from '#platform/screen/window/viewport.ts';
import { type SwipeAction, SwipeActionRow } from '#tasklist/cell/SwipeActionRow.tsx';
import { type TagRequest, uiStore } from '#tasklist/uiStore.ts';
import { SelectCell } from '#ui/controls/SelectCell.tsx';
import { CommonTrueSheet } from '#ui/overlays/CommonTrueSheet.tsx';
import { HeaderModal } from '#ui/overlays/HeaderModal.tsx';
import { deleteTag, ownTags } from './ownTags.ts';
import { TagDot, TagEditorSheet } from './TagEditorSheet.tsx';
import css from './TagModalContainer.module.css';

/** Of the window. */
const LARGEST_PART = 0.8;

/**
 * Two sheets stand side by side. The editor is a sibling of the picker, not part of its content,
 * so it stays mounted when `request` is empty and also serves presses on TagManagerPage. Opening
 * it from here does not hide the picker.
 */
export const TagModalContainer = observer(function TagModalContainer() {
  const { request } = uiStore.tagModal;
  // The height limit follows the window: 800 pixels allow 640 of content.
  const { height } = useWindowSize();
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  return (
    <>
      <CommonTrueSheet
        ref={uiStore.tagModal.attach}
        label="标签"
        maxContentHeight={height * LARGEST_PART}
        header={
          <HeaderModal
            title="标签"
            right="新建标签"
            onPressRight={() => uiStore.tagEditor.show({ tag: null })}
          />
        }
        contentContainerStyle={{ paddingBottom: insetBottom + MARGIN_16 }}
      >
        {request && <TagModal {...request} />}
      </CommonTrueSheet>
      <TagEditorSheet />
    </>
  );
});

/**
 * The titles are also what `onSwipe` goes by: '编辑' opens the editor and every other title deletes.
 * A title changed here must be changed there too, or editing turns into deleting.
 */
const ACTIONS: readonly SwipeAction[] = [
  { title: '编辑', color: '#ffab00' },
  { title: '删除', color: '#dd2c00' },
];

/**
 * With no `tagId` the row "无标签" is marked, unless the caller passes `enableDefaultNone` as false;
 * then no row is. A `tagId` that is not among the user's tags marks none either.
 */
function TagModal({ tagId, enableDefaultNone = true, onPressTag }: TagRequest) {
  const tags = useResults(ownTags());
  // Hiding is started but not awaited, so `onPressTag` may run while the sheet is still closing.
  // It gets null for "无标签".
  const pick = (tag: Tag | null) => {
    void uiStore.tagModal.hide();
    onPressTag(tag);
  };
  return (
    <ul>
      <li>
        <SelectCell
          title="无标签"
          isSelected={!tagId && enableDefaultNone}
          renderLeft={() => <TagDot color="color-mix(in srgb, var(--bg-strong) 50%, transparent)" />}
          onPress={() => pick(null)}
        />
      </li>
      {tags.items.map((tag) => (
        <li key={tag._id} className={css.row}>
          <SwipeActionRow
            data={ACTIONS}
            onSwipe={({ title }) => (title === '编辑' ? uiStore.tagEditor.show({ tag }) : deleteTag(tag))}
          >
            <SelectCell
              title={tag.title}
              isSelected={tag._id === tagId}
              renderLeft={() => <TagDot color={tag.color} />}
              onPress={() => pick(tag)}
            />
          </SwipeActionRow>
        </li>
      ))}
    </ul>
  );
}
