// The sheet in which a tag gets its name and its colour.
import { useImperativeHandle, useLayoutEffect, useRef, useState, type Ref } from 'react';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import type { Tag } from '#core/schema/Tag.ts';
import { useSubmitOnEnter } from '#platform/screen/window/useSubmitOnEnter.ts';
import { ZButton } from '#ui/controls/ZButton.tsx';
import { CommonTrueSheet } from '#ui/overlays/CommonTrueSheet.tsx';
import { HeaderModal } from '#ui/overlays/HeaderModal.tsx';
import type { TrueSheetHandle } from '#ui/overlays/sheetHandle.ts';
import { ZColorPicker } from '#ui/pickers/ZColorPicker.tsx';
import { toCssColor } from '#ui/theme/color.ts';
import { TagDraft } from './TagDraft.ts';
import css from './TagEditorSheet.module.css';
import { TagPalette } from './TagPalette.tsx';

export interface TagEditorHandle {
  /** null: a new one. */
  edit(tag: Tag | null): void;
}

/** Layout pixels, free below the button. */
const FOOT = 24;

export function TagEditorSheet({ ref }: { ref: Ref<TagEditorHandle> }) {
  const sheet = useRef<TrueSheetHandle>(null);
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  const [draft, setDraft] = useState<TagDraft | null>(null);
  useImperativeHandle(
    ref,
    () => ({ edit: (tag) => void sheet.current?.present(() => setDraft(new TagDraft(tag))) }),
    [],
  );
  return (
    <CommonTrueSheet
      mRef={sheet}
      label="编辑标签"
      contentContainerStyle={{ paddingBottom: insetBottom + FOOT }}
    >
      {draft && (
        <AddTagBottomView key={draft.newId} draft={draft} onClose={() => void sheet.current?.dismiss()} />
      )}
    </CommonTrueSheet>
  );
}

/** A tag's colour before its name. */
export const TagDot = ({ color }: { color: string }) => (
  <span className={css.dot} style={{ background: toCssColor(color) }} />
);

interface AddTagBottomViewProps {
  draft: TagDraft;
  onClose: () => void;
}

function AddTagBottomView({ draft, onClose }: AddTagBottomViewProps) {
  const [isPicking, setIsPicking] = useState(true);
  const confirm = () => {
    if (draft.save()) onClose();
  };
  return (
    <>
      <HeaderModal
        title="标签"
        right={isPicking ? '默认方案' : '取色器'}
        rightIcon="icon_switch"
        onPressRight={() => setIsPicking(!isPicking)}
      />
      <div className={css.body}>
        <NameLine draft={draft} onSubmit={confirm} />
        {isPicking ? <ZColorPicker colorValue={draft.color} /> : <TagPalette color={draft.color} />}
      </div>
      <ZButton title="确定" onPress={confirm} />
    </>
  );
}

/** The name, and how it will look. */
function NameLine({ draft, onSubmit }: { draft: TagDraft; onSubmit: () => void }) {
  const line = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    const draw = () => {
      line.current!.style.setProperty('--tag', draft.color.current());
      line.current!.style.setProperty('--ink', toCssColor(draft.titleColor) ?? 'var(--title)');
    };
    draw();
    return draft.color.subscribe(draw);
  }, [draft]);
  return (
    <div ref={line} className={css.name}>
      <span className={css.dot} />
      <input
        {...useSubmitOnEnter(onSubmit)}
        className={css.field}
        aria-label="标签名"
        placeholder="给标签取个名字吧"
        defaultValue={draft.title}
        onChange={(event) => draft.setTitle(event.target.value)}
        maxLength={30}
        enterKeyHint="done"
        autoComplete="off"
        autoCorrect="off"
      />
      <span className={css.sample} aria-hidden>
        示例
      </span>
    </div>
  );
}
