// The tag picker: "无标签" and all tags of the user, which can be made, changed and deleted here too. The shell mounts it
// once; `uiStore` opens it.
import { useContext, useRef, useState } from 'react';
import { MARGIN_16 } from '#core/constants.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import type { Tag } from '#core/schema/Tag.ts';
import { useResults } from '#platform/objectdb/useDatabase.ts';
import { useWindowSize } from '#platform/screen/window/viewport.ts';
import { type SwipeAction, SwipeActionRow } from '#tasklist/cell/SwipeActionRow.tsx';
import { type TagModalStart, uiStore } from '#tasklist/uiStore.ts';
import { SelectCell } from '#ui/controls/SelectCell.tsx';
import { CommonTrueSheet, TrueSheetPresentationContext } from '#ui/overlays/CommonTrueSheet.tsx';
import { HeaderModal } from '#ui/overlays/HeaderModal.tsx';
import { deleteTag, ownTags } from './ownTags.ts';
import { TagDot, type TagEditorHandle, TagEditorSheet } from './TagEditorSheet.tsx';
import css from './TagModalContainer.module.css';

/** Of the window. */
const LARGEST_PART = 0.8;

export function TagModalContainer() {
  const { height } = useWindowSize();
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  const editor = useRef<TagEditorHandle>(null);
  const [start, setStart] = useState<TagModalStart>({});
  return (
    <>
      <CommonTrueSheet
        mRef={(handle) =>
          uiStore.setTagModalRef(
            handle && {
              show: (start) => void handle.present(() => setStart(start)),
              hide: () => void handle.dismiss(),
            },
          )
        }
        label="标签"
        maxContentHeight={height * LARGEST_PART}
        header={<HeaderModal title="标签" right="新建标签" onPressRight={() => editor.current?.edit(null)} />}
        contentContainerStyle={{ paddingBottom: insetBottom + MARGIN_16 }}
      >
        <TagModal start={start} onPressEdit={(tag) => editor.current?.edit(tag)} />
      </CommonTrueSheet>
      <TagEditorSheet ref={editor} />
    </>
  );
}

const ACTIONS: readonly SwipeAction[] = [
  { title: '编辑', color: '#ffab00' },
  { title: '删除', color: '#dd2c00' },
];

interface TagModalProps {
  start: TagModalStart;
  onPressEdit: (tag: Tag) => void;
}

function TagModal({ start: { tagId, enableDefaultNone = true }, onPressEdit }: TagModalProps) {
  const tags = useResults(ownTags());
  const isOpen = useContext(TrueSheetPresentationContext) > 0;
  return (
    <ul>
      <li>
        <SelectCell
          title="无标签"
          isSelected={!tagId && enableDefaultNone}
          renderLeft={() => <TagDot color="color-mix(in srgb, var(--bg-strong) 50%, transparent)" />}
          onPress={() => uiStore.onPressTag(null)}
        />
      </li>
      {tags.items.map((tag) => (
        <li key={tag._id} className={css.row}>
          <SwipeActionRow
            data={ACTIONS}
            onSwipe={({ title }) => (title === '编辑' ? onPressEdit(tag) : deleteTag(tag))}
            isShut={!isOpen}
          >
            <SelectCell
              title={tag.title}
              isSelected={tag._id === tagId}
              renderLeft={() => <TagDot color={tag.color} />}
              onPress={() => uiStore.onPressTag(tag)}
            />
          </SwipeActionRow>
        </li>
      ))}
    </ul>
  );
}
