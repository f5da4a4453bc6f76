// The editor of a theme of the user's own. It is dressed in that theme, so each change shows at once.
import { observer } from 'mobx-react-lite';
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { MARGIN_16 } from '#core/constants.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import { GenericSettingCell } from '#ui/settings/GenericSettingCell.tsx';
import { BaseStore } from '#services/BaseStore.ts';
import { NavBar } from '#services/NavBar.tsx';
import type { RootRoutes } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { useStores } from '#services/useStores.ts';
import { UPDATE_TITLE_HEIGHT, UpdateTitleModal } from '#ui/overlays/UpdateTitleModal.tsx';
import { CustomThemeContainer, useThemeContext } from '#themes/edited/CustomThemeContainer.tsx';
import { type ColorRole, completeColors } from '#themes/edited/EditedTheme.ts';
import { WithTheme } from '#themes/edited/WithTheme.tsx';
import { ErrorData } from '#themes/ErrorData.tsx';
import { Switch } from '#ui/controls/SwitchCell.tsx';
import { ZButton } from '#ui/controls/ZButton.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { showToastError } from '#ui/overlays/showToast.ts';
import { showNetErrorDialog } from '#ui/sync/showNetErrorDialog.tsx';
import { themeProperties } from '#ui/theme/applyTheme.ts';
import { getWallpaperBlurRadius } from '#ui/theme/wallpaper.ts';
import { CustomThemeColorsView } from './CustomThemeColorsView.tsx';
import css from './CustomThemePage.module.css';
import { CustomThemeTopView } from './CustomThemeTopView.tsx';
import { CardOpacityModal } from './sheets/CardOpacityModal.tsx';
import { TooBarThemeContainer } from './sheets/ColorPickerToolBar.tsx';
import { CustomThemeModal, type CustomThemeModalHandle } from './sheets/CustomThemeModal.tsx';
import { openThemeDraft, type ThemeDraft } from './ThemeDraft.ts';

export const CustomThemePage = screenObserver<BaseStore, ScreenProps<RootRoutes, 'CustomThemePage'>>(
  BaseStore,
  function CustomThemePage({ route, navigation, pageStore }) {
    const stores = useStores();
    // The initializer runs for the first render, so later ones keep the same draft and the changes
    // in it. Params that change afterwards are not looked at. null, when the asked theme is not
    // found, leads to ErrorData below.
    const [draft] = useState(() => openThemeDraft(pageStore, stores.themefull, route.params));
    // start gives back the function that ends its subscriptions. The effect returns it as its
    // cleanup, so the draft stops following the database when the page goes.
    useEffect(() => draft?.start(), [draft]);
    return draft ? <CustomThemePageContent draft={draft} onLeave={navigation.goBack} /> : <ErrorData />;
  },
  {},
);

interface EditorProps {
  draft: ThemeDraft;
  onLeave: () => void;
}

/**
 * theme is read here, inside an observer, so a replaced theme dresses the page anew. Editor has to
 * sit below CustomThemeContainer, as it and its rows call useThemeContext.
 */
const CustomThemePageContent = observer(function CustomThemePageContent(props: EditorProps) {
  // change is an arrow function held by the draft, so it still knows its draft when taken out like
  // this.
  const { theme, change } = props.draft;
  return (
    <WithTheme theme={theme}>
      <CustomThemeContainer theme={theme} setTheme={change}>
        <TooBarThemeContainer>
          <Editor {...props} />
        </TooBarThemeContainer>
      </CustomThemeContainer>
    </WithTheme>
  );
});

const Editor = observer(function Editor({ draft, onLeave }: EditorProps) {
  const { setSelectedColor } = useThemeContext();
  const colorSheet = useRef<CustomThemeModalHandle>(null);
  // The role is set before the sheet is shown, so that the sheet opens for the colour that was
  // pressed.
  const pickColor = (role: ColorRole) => {
    setSelectedColor(role);
    colorSheet.current!.show();
  };
  return (
    <div className={css.page}>
      <Header draft={draft} onLeave={onLeave} />
      <div className={`scroller ${css.settings}`}>
        <div className={css.column}>
          <CustomThemeTopView onPressColor={pickColor} />
          <CustomThemeColorsView onPressColor={pickColor} />
          <div className={css.rows}>
            <OpacityRow title="卡片透明度" field="cardOpacity" />
            <OpacityRow title="背景图片透明度" field="imgOpacity" isLast={!draft.theme.phoneImg} />
            {draft.theme.phoneImg && (
              <div className={css.blur}>
                背景模糊
                <Switch
                  aria-label="背景模糊"
                  value={getWallpaperBlurRadius(draft.theme) > 0}
                  onValueChange={(isBlur) => draft.switchBlur(isBlur)}
                />
              </div>
            )}
          </div>
        </div>
      </div>
      <Footer draft={draft} />
      <CustomThemeModal ref={colorSheet} />
    </div>
  );
});

const Header = observer(function Header({ draft, onLeave }: EditorProps) {
  const { dialogStore, themefull } = useStores();
  const showSheet = useSheet();
  const { theme, isStored } = draft;

  const editTitle = () =>
    showSheet('修改主题名称', (close) => (
      <WithTheme theme={theme}>
        <UpdateTitleModal
          title={theme.title || '个性主题'}
          navTitle="修改主题名称"
          placeHolder="取个你喜欢的主题名称吧"
          maxLength={20}
          onEditText={(title) => {
            // The sheet goes first. The title is then put into the theme as it is at that moment,
            // not as it was when the sheet opened, so what a sync brought meanwhile stays.
            close();
            draft.change((edited) => ({ ...edited, title }));
          }}
        />
      </WithTheme>
    ));

  const askAndDelete = () => {
    // isWorn covers the slot for the day and the one for the night, so a theme chosen for the
    // night cannot be deleted by day either.
    if (draft.isWorn) {
      showToastError({ text1: '不能删除正在使用的主题' });
      return;
    }
    const colors = completeColors(theme.colors, themefull.colors);
    dialogStore.show({
      title: '提示',
      detail: '确定要删除此主题吗？',
      cancelText: '取消',
      onPressCancel: () => {},
      sureText: '确定',
      onPressSure: () => {
        // Leaves before the deletion. remove also stops the draft from updating itself, so the
        // page keeps its look while it goes.
        onLeave();
        draft.remove();
      },
      contentStyle: { ...themeProperties({ ...theme, colors }), color: colors.title },
    });
  };

  return (
    <NavBar
      renderTitleView={() => (
        <h1 className={css.title}>
          <button type="button" className="small" onClick={editTitle}>
            <span>{theme.title}</span>
            <IconFont name="icon_edit_noborder" size={12} label="修改主题名称" />
          </button>
        </h1>
      )}
      renderRightView={() =>
        isStored && (
          <button type="button" className={`flush ${css.delete}`} onClick={askAndDelete}>
            删除
          </button>
        )
      }
    />
  );
});

/** The sheets hang outside the page, so each takes the edited theme along. */
function useSheet() {
  const { bottomModalStore } = useStores();
  const { submitTheme } = useThemeContext();
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  // Hooks cannot run in a press handler, so the stores and the inset are read during render, and
  // the handler calls this function later. The sheet's colours are those of the render in which it
  // was made.
  return (label: string, render: (close: () => void) => ReactNode) =>
    bottomModalStore.show({
      contentHeight: [UPDATE_TITLE_HEIGHT + insetBottom],
      modalProps: {
        label,
        backgroundColor: submitTheme.colors.bgSecondary,
        grabberColor: submitTheme.colors.gray,
      },
      renderContent: () => render(() => void bottomModalStore.hide()),
    });
}

interface OpacityRowProps {
  title: string;
  field: 'cardOpacity' | 'imgOpacity';
  isLast?: boolean;
}

function OpacityRow({ title, field, isLast = false }: OpacityRowProps) {
  const { submitTheme, setSubmitTheme } = useThemeContext();
  const showSheet = useSheet();
  // Only a missing value becomes 80; an opacity of 0 stays 0. The draft counts a missing one as 80
  // too, so the row shows what is compared and saved.
  const percent = submitTheme[field] ?? 80;
  // The slider starts with a part of 1 but answers in whole per cents: 80 goes in as 0.8 and comes
  // back as 80, ready to be stored in the field.
  const choose = () =>
    showSheet(title, (close) => (
      <CardOpacityModal
        title={title}
        submitTheme={submitTheme}
        initProgess={percent / 100}
        onPressSure={(chosen) => {
          close();
          setSubmitTheme((theme) => ({ ...theme, [field]: chosen }));
        }}
      />
    ));
  return (
    <GenericSettingCell
      title={title}
      detail={`${percent}%`}
      style={{ margin: 0 }}
      showSeparator={!isLast}
      onPress={choose}
    />
  );
}

/**
 * One button with two tasks. A stored theme without changes can be put on, unless it is worn
 * already. Otherwise the button saves, and is disabled while a new theme is untouched. A theme
 * that another device deleted counts as unsaved, so it can be saved again.
 */
const Footer = observer(function Footer({ draft }: { draft: ThemeDraft }) {
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  const apply = () => {
    // apply gives false when the user's settings have not arrived. Nothing was put on then, and
    // the dialog tells the user.
    if (!draft.apply()) showNetErrorDialog();
  };
  // At least 34 is kept free below the button, besides the margin: an inset of 0 gives 34 +
  // MARGIN_16, one of 48 gives 48 + MARGIN_16.
  return (
    <div className={css.column} style={{ padding: `12px 0 ${Math.max(insetBottom, 34) + MARGIN_16}px` }}>
      {draft.isStored && !draft.isUnsaved ? (
        <ZButton title="应用" disabled={draft.isWorn} onPress={apply} />
      ) : (
        <ZButton title="保存" disabled={!draft.isUnsaved} onPress={() => void draft.save()} />
      )}
    </div>
  );
});
