// The four levels to choose from, read as priorities or as quadrants.
import {
  useEisenhowerColor,
  useEisenhowerTitle,
  useLevelColor,
  type LevelVocabulary,
} from '#tasklist/levelVocabulary.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { HeaderModal } from '#ui/overlays/HeaderModal.tsx';
import { EisenhowerComp } from './EisenhowerComp.tsx';
import { LevelComp } from './LevelComp.tsx';
import css from './LevelListModal.module.css';

interface LevelListModalProps {
  selectedLevel?: number | null;
  onPressItem: (level: number) => void;
  type?: LevelVocabulary;
}

/**
 * The cells stand in this order, from the highest number down. 0 is a level like the others and
 * not a sign for none.
 */
const LEVELS = [3, 2, 1, 0];

/**
 * The comparison with `selectedLevel` is strict, so null or undefined marks no cell, not even that
 * of level 0.
 */
export function LevelListModal({ selectedLevel, onPressItem, type = 'LEVEL' }: LevelListModalProps) {
  // The `use…` calls for colour and title sit inside the label components, so each cell makes them
  // in a component instance of its own.
  const Label = type === 'EISENHOWER' ? QuadrantLabel : PriorityLabel;
  return (
    <>
      <HeaderModal title={type === 'EISENHOWER' ? '四象限' : '优先级'} />
      {LEVELS.map((level) => (
        <PressableOpacity
          key={level}
          className={css.cell}
          aria-pressed={level === selectedLevel}
          onPress={() => onPressItem(level)}
        >
          <Label level={level} />
          {level === selectedLevel && (
            <IconFont name="icon_select" size={18} color="var(--main)" style={{ marginLeft: 'auto' }} />
          )}
        </PressableOpacity>
      ))}
    </>
  );
}

const PriorityLabel = ({ level }: { level: number }) => (
  <>
    <IconFont name="icon_level" size={18} color={useLevelColor(level)} />
    <LevelComp level={level} />
  </>
);

/**
 * The badge is hidden from assistive technology, so the title beside it is what names the quadrant
 * there.
 */
const QuadrantLabel = ({ level }: { level: number }) => (
  <>
    <EisenhowerComp level={level} />
    <span style={{ color: useEisenhowerColor(level) }}>{useEisenhowerTitle(level)}</span>
  </>
);
