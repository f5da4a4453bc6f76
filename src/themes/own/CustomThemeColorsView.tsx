// The colours of the edited theme: the main one and the style, from which all others are made, and on request each by itself.
import { type ReactNode, useState } from 'react';
import { useStores } from '#services/useStores.ts';
import { useThemeContext } from '#themes/edited/CustomThemeContainer.tsx';
import { type ColorRole, getColorName } from '#themes/edited/EditedTheme.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './CustomThemeColorsView.module.css';
import { type RoleEntry, ThemeTipsContentDialog, ThemeTipsDialog } from './sheets/ThemeTipsDialog.tsx';

/**
 * Shows the colours of the theme being edited and lets the user change them. The theme comes from
 * the context that all parts here read, so a change made by a style button shows in the swatches
 * on the next render. Swatches change nothing themselves: they report their role through
 * `onPressColor`, and the parent decides what follows. Style buttons do write to the context.
 * Headings carry an explanation that opens in the shared dialog.
 */
interface CustomThemeColorsViewProps {
  onPressColor: (role: ColorRole) => void;
}

export function CustomThemeColorsView({ onPressColor }: CustomThemeColorsViewProps) {
  const { submitTheme } = useThemeContext();
  // While this is false the sections are not mounted at all; the main colour and the two styles
  // stay visible either way.
  const [isExpanded, setIsExpanded] = useState(false);
  return (
    <div className={css.card}>
      <div className={css.row}>
        <Heading title="主题色">
          <ThemeTipsContentDialog
            title="主题色"
            content="当你修改主题色时，App会自动更新相关颜色，您也可以手动调整特定颜色以满足你的需求"
            submitTheme={submitTheme}
          />
        </Heading>
        <Swatch role="main" className={css.main} onPressColor={onPressColor} />
      </div>
      <div className={css.row}>
        <Heading title="主题风格">
          <ThemeTipsContentDialog
            title="主题风格"
            content="当你选中主题风格时，App会自动更新相关颜色，您也可以手动调整特定颜色以满足你的需求"
            detail={'浅色主题：背景浅色、文字深色\n深色主题：背景深色、文字浅色'}
            submitTheme={submitTheme}
          />
        </Heading>
        <StyleButton title="浅色" isDark={false} />
        <StyleButton title="深色" isDark />
      </div>
      {isExpanded && (
        <div className={css.sections}>
          {SECTIONS.map((section) => (
            <SectionColor key={section.title} {...section} onPressColor={onPressColor} />
          ))}
        </div>
      )}
      <button
        type="button"
        className={`flush ${css.toggle}`}
        aria-expanded={isExpanded}
        aria-label="查看全部配色"
        onClick={() => setIsExpanded(!isExpanded)}
      >
        {!isExpanded && '查看全部配色'}
        <IconFont name="icon_down" size={20} color="var(--sub-title)" />
      </button>
    </div>
  );
}

/** What is given opens as a dialog when the question mark is pressed. */
function Heading({ title, children }: { title: string; children: ReactNode }) {
  const { customDialogStore } = useStores();
  const { submitTheme } = useThemeContext();
  // The dialog gets the children and card colour of the render in which the button was pressed.
  // The children are only handed over here, never placed in the heading itself.
  const explain = () =>
    customDialogStore.show({
      label: title,
      renderContent: () => children,
      showClose: false,
      contentStyle: { background: submitTheme.colors.card, paddingBlock: 0 },
    });
  return (
    <h2 className={css.heading}>
      {title}
      <button type="button" className="small" aria-label={`${title}说明`} onClick={explain}>
        <IconFont name="icon_question" size={16} />
      </button>
    </h2>
  );
}

/** Makes all colours anew, also when it is the style that the theme has. */
function StyleButton({ title, isDark }: { title: string; isDark: boolean }) {
  const { submitTheme, setSubmitTheme, updateThemeMode } = useThemeContext();
  // The flag is set through an updater, so it builds on the newest theme. The style is also passed
  // on by hand, because `submitTheme` in this closure still holds the theme of the last render.
  // Without a main colour there is nothing to derive from, and only the flag changes.
  const choose = () => {
    setSubmitTheme((theme) => ({ ...theme, isDark }));
    if (submitTheme.colors.main) updateThemeMode(submitTheme.colors.main, isDark);
  };
  // A theme whose `isDark` is undefined counts as light: `undefined === true` gives false, which
  // equals the light button's `isDark`, so that one is pressed.
  return (
    <PressableOpacity
      className={`small ${css.style}`}
      aria-pressed={(submitTheme.isDark === true) === isDark}
      onPress={choose}
    >
      {title}
    </PressableOpacity>
  );
}

/**
 * The title is also the React key and the label of the dialog, so no two sections may share one.
 * `detail` may be left out.
 */
interface Section {
  title: string;
  datas: readonly RoleEntry[];
  detail?: string;
}

/**
 * Must stand above `SECTIONS`, which calls it while the module loads. The colour's name is
 * therefore looked up once, not on each render.
 */
const entry = (colorKey: ColorRole, tips: string): RoleEntry => ({
  title: getColorName(colorKey),
  colorKey,
  tips,
});

/**
 * The main colour is not listed, as it has its own swatch above. Within a section each role may
 * appear once, since it serves as the key there.
 */
const SECTIONS: readonly Section[] = [
  {
    title: '主色调与背景色',
    datas: [
      entry('bg', '应用背景色'),
      entry('bgSecondary', '弹窗背景色'),
      entry('bgTertiary', '用于区分应用背景色'),
      entry('bgStrong', '用于和应用背景色形成对比'),
      entry('card', '卡片颜色'),
    ],
  },
  {
    title: '文字与边界色',
    datas: [
      entry('title', '标题'),
      entry('subTitle', '副标题'),
      entry('gray', '次要文字'),
      entry('midGray', '次要元素、边界线'),
      entry('lightGray', '最不重要元素、边界线'),
      entry('placeholder', '输入框等占位文字'),
    ],
    detail:
      '提示: 背景色与上述一到五级的颜色之间的对比度应该是逐渐减弱，例如在浅色主题下，应该是逐渐变亮，而在深色主题下，应该是逐渐变暗。',
  },
  {
    title: '辅助色',
    datas: [
      entry('tips', '提示强调色（标签/节日/到期提醒）'),
      entry('tips2', '次要中性色（放弃/次要状态）'),
      entry('warn', '用于警告'),
    ],
  },
];

/**
 * `onPressColor` is taken out first, so that the rest, being title, entries and detail, can be
 * spread into the dialog as it is.
 */
function SectionColor({ onPressColor, ...section }: Section & CustomThemeColorsViewProps) {
  const { submitTheme } = useThemeContext();
  return (
    <section>
      <Heading title={section.title}>
        <ThemeTipsDialog {...section} submitTheme={submitTheme} />
      </Heading>
      <div className={css.roles}>
        {section.datas.map(({ title, colorKey }) => (
          <div key={colorKey} className={css.role}>
            <span aria-hidden>{title}</span>
            <Swatch role={colorKey} onPressColor={onPressColor} />
          </div>
        ))}
      </div>
    </section>
  );
}

interface SwatchProps extends CustomThemeColorsViewProps {
  role: ColorRole;
  className?: string;
}

/**
 * The button holds no text, so its label speaks both the role's name and the present value. That
 * is why the name beside it in a section is hidden from screen readers.
 */
function Swatch({ role, className = '', onPressColor }: SwatchProps) {
  const { submitTheme } = useThemeContext();
  const color = submitTheme.colors[role];
  return (
    <PressableOpacity
      className={`small ${css.swatch} ${className}`}
      style={{ background: color }}
      aria-label={`${getColorName(role)} ${color}`}
      onPress={() => onPressColor(role)}
    />
  );
}
