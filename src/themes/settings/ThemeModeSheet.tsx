// The five modes to choose from.
import type { RefObject } from 'react';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import type { SheetHandle } from '#platform/screen/layers/Sheet.tsx';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { CommonTrueSheet } from '#ui/overlays/CommonTrueSheet.tsx';
import { HeaderModal } from '#ui/overlays/HeaderModal.tsx';
import type { ThemeMode } from '#ui/theme/ThemeMode.ts';
import { getThemeModeOptions } from './themeModes.ts';
import css from './ThemeModeSheet.module.css';

interface ThemeModeSheetProps {
  /**
   * Made by the parent, which opens the sheet through it; the sheet closes itself through the same
   * handle.
   */
  ref: RefObject<SheetHandle | null>;
  value: ThemeMode;
  /**
   * Expected in sound form, as they are put into the description of "schedule" unchanged.
   */
  lightAt: string;
  darkAt: string;
  /** Called when the sheet has gone, also with the mode that is chosen already. */
  onChange: (mode: ThemeMode) => void;
}

export function ThemeModeSheet({ ref, value, lightAt, darkAt, onChange }: ThemeModeSheetProps) {
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  // Used by the options alone. The close button in the header dismisses the sheet without calling
  // `onChange`.
  const choose = async (mode: ThemeMode) => {
    // The wait matters because SetThemePage may answer `onChange` with a dialog, which would
    // otherwise come up while the sheet is still closing. If `dismiss` rejects, `onChange` is not
    // called.
    await ref.current?.dismiss();
    onChange(mode);
  };
  // The options keep clear of the lower screen edge: an inset of 0 gives 20 + 16 = 36 pixels, one
  // of 34 gives 50.
  return (
    <CommonTrueSheet ref={ref} label="主题模式">
      <HeaderModal title="主题模式" right="关闭" onPressRight={() => void ref.current?.dismiss()} />
      <div className={css.options} style={{ paddingBottom: Math.max(insetBottom, 20) + 16 }}>
        {getThemeModeOptions(lightAt, darkAt).map(({ key, label, desc }) => (
          <PressableOpacity
            key={key}
            className={css.option}
            aria-pressed={key === value}
            onPress={() => void choose(key)}
          >
            <span className={css.text}>
              {label}
              <small>{desc}</small>
            </span>
            {key === value && <IconFont name="icon_select" size={18} />}
          </PressableOpacity>
        ))}
      </div>
    </CommonTrueSheet>
  );
}
