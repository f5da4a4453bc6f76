// The edited theme as a small live picture, beside the box for its wallpaper.
import { MARGIN_16 } from '#core/constants.ts';
import { UploadType } from '#sync/storage/UploadType.ts';
import { useThemeContext } from '#themes/edited/CustomThemeContainer.tsx';
import type { ColorRole } from '#themes/edited/EditedTheme.ts';
import { HomePreview, TABLET_SHAPE } from '#themes/miniatures/HomePreview.tsx';
import { usePaneSize } from '#ui/controls/PaneSizeProvider.tsx';
import { useWindowClass } from '#ui/controls/useWindowClass.ts';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './CustomThemeTopView.module.css';
import { ThemeBgUpload } from './sheets/ThemeBgUpload.tsx';

/** Two of them stand side by side on the card. Any smaller, and nobody sees whether texts can be read on the photo. */
const PART_OF_PANE = 0.42;
/** Layout pixels. */
const WIDEST = 280;

export function CustomThemeTopView({ onPressColor }: { onPressColor: (role: ColorRole) => void }) {
  const { submitTheme, setSubmitTheme } = useThemeContext();
  const { _id, phoneImg } = submitTheme;
  const pane = usePaneSize();
  const { isExpanded } = useWindowClass();
  // The three margins come off before the part is taken. If 600 is left, the width is 0.42 * 600 =
  // 252; if 800 is left, it would be 336 and is held at 280.
  const width = Math.min((pane.width - 3 * MARGIN_16) * PART_OF_PANE, WIDEST);
  const scale = width / pane.width;
  // In an expanded window the picture has the shape of a tablet, whatever the pane measures.
  // Otherwise it is the pane made smaller: at a scale of 0.35, a pane 800 high gives 280. The
  // upload box takes its size from the same numbers, so the two match.
  const height = isExpanded ? width * TABLET_SHAPE : pane.height * scale;
  // null takes the wallpaper away. The upload box reports a list, and an empty one becomes null as
  // well. The other fields are kept from the theme as it is at the call.
  const setWallpaper = (address: string | null) =>
    setSubmitTheme((theme) => ({ ...theme, phoneImg: address }));
  return (
    <div className={css.card}>
      <button type="button" className={css.column} onClick={() => onPressColor('main')}>
        预览
        <HomePreview mTheme={submitTheme} scale={scale} padDisplayWidth={isExpanded ? width : undefined} />
      </button>
      <div className={css.column}>
        背景图
        <div className={css.box}>
          <ThemeBgUpload
            datas={phoneImg ? [phoneImg] : []}
            limitCnt={1}
            oid={_id}
            type={UploadType.themeBgPhone}
            width={width - 2}
            height={height - 2}
            onUpdateImages={([address = null]) => setWallpaper(address)}
          />
          {phoneImg && (
            <button
              type="button"
              className={`small ${css.remove}`}
              aria-label="删除背景图"
              onClick={() => setWallpaper(null)}
            >
              <IconFont name="icon_delete" size={20} />
            </button>
          )}
        </div>
      </div>
    </div>
  );
}
