// The sheet in which a tag gets its name and its colour.
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useRef, useState } from 'react';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import type { Tag } from '#core/schema/Tag.ts';
import { useSubmitOnEnter } from '#platform/screen/window/useSubmitOnEnter.ts';
import { uiStore } from '#tasklist/uiStore.ts';
import { ZButton } from '#ui/controls/ZButton.tsx';
import { tellWhenFull } from '#ui/editor/tellWhenFull.ts';
import { CommonTrueSheet } from '#ui/overlays/CommonTrueSheet.tsx';
import { HeaderModal } from '#ui/overlays/HeaderModal.tsx';
import { ZColorPicker } from '#ui/pickers/ZColorPicker.tsx';
import { toCssColor } from '#ui/theme/color.ts';
import { TagDraft } from './TagDraft.ts';
import css from './TagEditorSheet.module.css';
import { TagPalette } from './TagPalette.tsx';

/** Layout pixels, free below the button. */
const FOOT = 24;

/**
 * The content exists only while the store holds a `request`. `showing` as its key makes React
 * mount a new AddTagBottomView whenever that value changes; without it the `useState` in there
 * would keep the draft of the tag that was edited before.
 */
export const TagEditorSheet = observer(function TagEditorSheet() {
  const { request, showing, attach } = uiStore.tagEditor;
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  return (
    <CommonTrueSheet
      ref={attach}
      label="编辑标签"
      contentContainerStyle={{ paddingBottom: insetBottom + FOOT }}
    >
      {request && <AddTagBottomView key={showing} tag={request.tag} />}
    </CommonTrueSheet>
  );
});

/** A tag's colour before its name. */
export const TagDot = ({ color }: { color: string }) => (
  <span className={css.dot} style={{ background: toCssColor(color) }} />
);

function AddTagBottomView({ tag }: { tag: Tag | null }) {
  const [draft] = useState(() => new TagDraft(tag));
  // The header names the view that a press leads to, not the one on screen. Both views work on the
  // same `draft.color`, so a colour survives the switch.
  const [isPicking, setIsPicking] = useState(true);
  const confirm = () => {
    // The button and Enter both end here. When `save()` returns false the sheet stays open and the
    // draft is kept.
    if (draft.save()) void uiStore.tagEditor.hide();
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
  // Colour changes bypass React: `draw` writes two CSS variables straight to the line, so dragging
  // in the picker need not render the input again. As a layout effect it has done so before the
  // first paint.
  useLayoutEffect(() => {
    const draw = () => {
      line.current!.style.setProperty('--tag', draft.color.current());
      // A title colour that gives no CSS colour falls back to the theme's `--title`.
      line.current!.style.setProperty('--ink', toCssColor(draft.titleColor) ?? 'var(--title)');
    };
    draw();
    // React calls what `subscribe` returns as the clean-up, on unmount or for another draft.
    return draft.color.subscribe(draw);
  }, [draft]);
  // The input is uncontrolled: `defaultValue` counts only at mount, and typing flows one way into
  // the draft. `maxLength` counts UTF-16 units, so an emoji made of two takes 2 of the 30.
  return (
    <div ref={line} className={css.name}>
      <span className={css.dot} />
      <input
        {...useSubmitOnEnter(onSubmit)}
        {...tellWhenFull}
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
