// The panel on which tags and repeats are chosen. Every choice counts at once.
import { type RefObject, useState } from 'react';
import { REPEAT_DATAS } from '#core/dates/repeat/repeatInfo.ts';
import { repeatStrFromRepeatInfo } from '#core/dates/repeat/repeatStrFromRepeatInfo.ts';
import type { Tag } from '#core/schema/Tag.ts';
import { measureInWindow } from '#platform/screen/window/measureInWindow.ts';
import { useWindowSize } from '#platform/screen/window/viewport.ts';
import { rootNavigation } from '#services/RootRoutes.ts';
import { SelectCell } from '#ui/controls/SelectCell.tsx';
import { ZRNModal } from '#ui/controls/ZRNModal.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './FilteredView.module.css';

interface Choices {
  /** The user's. */
  tags: readonly Tag[];
  /** Ids; none means all. */
  fTags: readonly string[];
  /**
   * Takes the whole new choice, not the one id that changed.
   */
  setFTags: (ids: readonly string[]) => void;
  /**
   * Empty means all here too.
   */
  fRepeats: readonly number[];
  setFRepeats: (repeats: readonly number[]) => void;
}

/**
 * The choices pass through untouched to the panels; only the button, the visibility and the
 * closing concern the frame.
 */
interface FilteredViewProps extends Choices {
  button: RefObject<HTMLElement | null>;
  isVisible: boolean;
  onClose: () => void;
}

/** Milliseconds. */
const SLIDE = 200;

export function FilteredView({ button, isVisible, onClose, ...choices }: FilteredViewProps) {
  // In another window the button stands elsewhere.
  useWindowSize();
  // This function is a new one on each draw, so React calls it again each time and the place is
  // measured afresh. A stable callback would keep the place of the first opening. React also calls
  // it with null when the element goes, which the check below lets pass.
  const placeUnderButton = (panels: HTMLElement | null) => {
    const place = measureInWindow(button.current);
    if (!panels || !place) return;
    // The left edges line up, and the padding pushes the panels below the button: at y 40 with a
    // height of 32 they begin at 72px.
    panels.style.left = `${place.x}px`;
    panels.style.paddingTop = `${place.y + place.height}px`;
  };
  return (
    <ZRNModal
      isVisible={isVisible}
      label="筛选"
      className={css.screen}
      backdropOpacity={0.01}
      animationIn="slideInLeft"
      animationOut="slideOutLeft"
      animationInTiming={SLIDE}
      animationOutTiming={SLIDE}
      onBackdropPress={onClose}
    >
      <button type="button" className={css.outside} aria-label="关闭筛选" onClick={onClose} />
      <div ref={placeUnderButton} className={css.panels}>
        <FilterPanels {...choices} onClose={onClose} />
      </div>
    </ZRNModal>
  );
}

/** Built anew each time the panel opens, so that it opens with both lists folded. */
function FilterPanels({
  tags,
  fTags,
  setFTags,
  fRepeats,
  setFRepeats,
  onClose,
}: Choices & { onClose: () => void }) {
  // One value for both lists, so at most one of them is unfolded.
  const [unfolded, setUnfolded] = useState<'tags' | 'repeats' | null>(null);
  // Pressing the unfolded list folds it; pressing the other one swaps them in a single step.
  const toggle = (list: 'tags' | 'repeats') => setUnfolded(unfolded === list ? null : list);
  // The choice holds plain numbers, hence the cast. The titles come from the same function that
  // words a task's repeat, given nothing but the type.
  const repeats = REPEAT_DATAS.map((repeat) => ({
    value: repeat as number,
    title: repeatStrFromRepeatInfo({ repeat }),
  }));
  return (
    <>
      <div className={css.card}>
        <FilterTypeMenuRow
          title="标签筛选"
          selected={unfolded === 'tags'}
          showBadge={fTags.length > 0}
          onPress={() => toggle('tags')}
        />
        <FilterTypeMenuRow
          title="重复类型"
          selected={unfolded === 'repeats'}
          showBadge={fRepeats.length > 0}
          onPress={() => toggle('repeats')}
        />
      </div>
      {unfolded === 'tags' && tags.length === 0 && (
        <div className={css.card}>
          <button
            type="button"
            className={`flush ${css.row}`}
            onClick={() => {
              // Visibility is a state of the owner, and navigating does not change it, so the
              // panel is closed by hand before the page for tags opens.
              onClose();
              rootNavigation.navigate('TagManagerPage');
            }}
          >
            去添加标签
            <IconFont name="icon_add" size={16} />
          </button>
        </div>
      )}
      {unfolded === 'tags' && tags.length > 0 && (
        <ChoiceList
          options={tags.map(({ _id, title }) => ({ value: _id, title }))}
          chosen={fTags}
          onChange={setFTags}
        />
      )}
      {unfolded === 'repeats' && <ChoiceList options={repeats} chosen={fRepeats} onChange={setFRepeats} />}
    </>
  );
}

interface FilterTypeMenuRowProps {
  title: string;
  selected: boolean;
  /**
   * Tells that something is chosen even while the list is folded.
   */
  showBadge: boolean;
  onPress: () => void;
}

const FilterTypeMenuRow = ({ title, selected, showBadge, onPress }: FilterTypeMenuRowProps) => (
  <button type="button" className={`flush ${css.row}`} aria-expanded={selected} onClick={onPress}>
    {title}
    {showBadge && <span className={css.badge} role="img" aria-label="已筛选" />}
  </button>
);

/**
 * Holds no state of its own: what is chosen comes in, and a press only reports the next choice.
 */
interface ChoiceListProps<Value> {
  options: readonly { value: Value; title: string }[];
  chosen: readonly Value[];
  onChange: (chosen: readonly Value[]) => void;
}

/**
 * Values are tag ids or repeat numbers. They serve as React keys and are compared with `includes`,
 * so they have to be primitives.
 */
function ChoiceList<Value extends string | number>({ options, chosen, onChange }: ChoiceListProps<Value>) {
  // Builds a new array and leaves the old one alone, since it is state of the owner. From 1, 2 a
  // press on 1 gives 2, and a press on 3 then gives 2, 3. Taking out the last value leaves an
  // empty list, which is the same as choosing all.
  const toggle = (value: Value) =>
    onChange(chosen.includes(value) ? chosen.filter((other) => other !== value) : [...chosen, value]);
  // The first cell is no value of its own: it is selected while nothing is chosen, and a press on
  // it empties the choice.
  return (
    <div className={`scroller ${css.card}`}>
      <SelectCell title="全部" isSelected={chosen.length === 0} onPress={() => onChange([])} />
      {options.map(({ value, title }) => (
        <SelectCell
          key={value}
          title={title}
          isSelected={chosen.includes(value)}
          onPress={() => toggle(value)}
        />
      ))}
    </div>
  );
}
