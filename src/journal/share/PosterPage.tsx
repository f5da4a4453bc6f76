// The frame that all posters share: a dark page with the poster as it will look, and the button to share it.
import { domToBlob } from 'modern-screenshot';
import { encodeQR } from 'qr';
import { type ReactNode, useRef, useState } from 'react';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { SHARE_DOWNLOAD_URL } from '#core/settings.ts';
import { useIsFocusedNew } from '#platform/screen/navigation/useNavigation.ts';
import { useElementSize } from '#platform/screen/window/measureInWindow.ts';
import { useDarkScreen } from '#platform/screen/window/useDarkScreen.ts';
import type { NavBarProps } from '#services/NavBar.tsx';
import { usePaneSize } from '#ui/controls/PaneSizeProvider.tsx';
import { showToastError } from '#ui/overlays/showToast.ts';
import css from './PosterPage.module.css';
import { SharePosterModal } from './SharePosterModal.tsx';

interface PosterPageProps {
  /** On the button. */
  action: string;
  /** What the system's share sheet calls the picture. */
  subject: string;
  /** At the foot of the poster, beside the QR code. */
  slogan: string;
  scanHint: string;
  children: ReactNode;
}

/** The top bar of a poster's page. */
export const posterNavBar = (title: string): NavBarProps => ({
  title,
  style: { background: '#0a0a0c', color: '#f6f3ec' },
});

/** Layout pixels. */
const WIDEST_POSTER = 390;
const BESIDE_POSTER = 48;
/** The ground around the poster is part of the picture. */
const GROUND = 16;
const BESIDE_PREVIEW = 16;

/** The same picture from a phone that lies on its side, or is turned meanwhile. */
const choosePosterWidth = () =>
  Math.min(screen.width - BESIDE_POSTER, screen.height - BESIDE_POSTER, WIDEST_POSTER);

export function PosterPage({ action, subject, slogan, scanHint, children }: PosterPageProps) {
  useDarkScreen(useIsFocusedNew());
  const picture = useRef<HTMLDivElement>(null);
  const [posterWidth] = useState(choosePosterWidth);
  const [isSharing, setIsSharing] = useState(false);
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  const pane = usePaneSize();
  const width = posterWidth + 2 * GROUND;
  const height = useElementSize(picture)?.height ?? 0;
  const scale = Math.min(1, (pane.width - BESIDE_PREVIEW) / width);
  const share = () => {
    if (lacksPhoto(picture.current!)) showToastError({ text1: '有图片未能加载，请连接网络后重试' });
    else setIsSharing(true);
  };
  return (
    <div className={css.page}>
      {/* Nothing in it can be pressed, so for a keyboard it is itself what has the focus. */}
      <div className={`scroller flush ${css.preview}`} role="region" aria-label="海报" tabIndex={0}>
        <div className={css.place} style={{ width: width * scale, height: height * scale }}>
          <div ref={picture} className={css.picture} style={{ width, transform: `scale(${scale})` }}>
            <article className={css.poster}>
              {children}
              <BrandFooter slogan={slogan} scanHint={scanHint} />
            </article>
          </div>
        </div>
      </div>
      <div className={css.bar} style={{ paddingBottom: insetBottom + 12 }}>
        <button type="button" className={css.share} onClick={share}>
          {action}
        </button>
      </div>
      <SharePosterModal
        visible={isSharing}
        onCapture={() => capturePoster(picture.current!)}
        title={subject}
        onClose={() => setIsSharing(false)}
      />
    </div>
  );
}

const BrandFooter = ({ slogan, scanHint }: Pick<PosterPageProps, 'slogan' | 'scanHint'>) => (
  <footer className={css.brand}>
    <div>
      <p className={css.name}>
        <span>✦</span>
        Kestova
      </p>
      <p className={css.slogan}>{slogan}</p>
      <p className={css.hint}>{scanHint}</p>
    </div>
    <DownloadCode />
  </footer>
);

/** The code comes with a margin of so many modules; here its tile is the margin. */
const QUIET = 1;

function DownloadCode() {
  const [rows] = useState(() => encodeQR(SHARE_DOWNLOAD_URL, 'raw', { border: QUIET }));
  const size = rows.length - 2 * QUIET;
  const path = rows
    .flatMap((row, y) => row.map((isDark, x) => (isDark ? `M${x} ${y}h1v1h-1z` : '')))
    .join('');
  return (
    <svg
      className={css.code}
      viewBox={`${QUIET} ${QUIET} ${size} ${size}`}
      role="img"
      aria-label="下载二维码"
    >
      <path d={path} shapeRendering="crispEdges" />
    </svg>
  );
}

/** Pixels for each layout pixel, unless the poster is too long. */
const DENSITY = 3;
/** The most pixels of a canvas on iOS 16 and 17; a larger one stays empty. */
const LARGEST_CANVAS = 4096 * 4096;

const chooseDensity = ({ offsetWidth, offsetHeight }: HTMLElement) =>
  Math.min(DENSITY, Math.sqrt(LARGEST_CANVAS / (offsetWidth * offsetHeight)));

/** The picture that was made last. */
let latest = '';

/** A picture of the poster as it shows, in full size. Gives an address that holds until the next one. Rejects when a photo is missing. */
async function capturePoster(poster: HTMLElement): Promise<string> {
  await Promise.all(Array.from(poster.querySelectorAll('img'), (photo) => photo.decode()));
  let isWhole = !lacksPhoto(poster);
  const picture = await domToBlob(poster, {
    type: 'image/png',
    scale: chooseDensity(poster),
    // The screen may show it smaller.
    width: poster.offsetWidth,
    height: poster.offsetHeight,
    style: { transform: 'none' },
    // Texts are in the system's own, and loading others would take seconds: a share sheet opens only soon after the touch.
    font: false,
    fetch: {
      placeholderImage() {
        isWhole = false;
        return '';
      },
    },
    onCloneEachNode: keepClamped,
  });
  if (!isWhole) throw new Error('A photo of the poster is missing.');
  URL.revokeObjectURL(latest);
  latest = URL.createObjectURL(picture);
  return latest;
}

const lacksPhoto = (poster: HTMLElement) => poster.querySelector('img[data-missing]') !== null;

/** Browsers give another name for the layout in which texts end with "…" than the one that leads to it. */
function keepClamped(node: Node): void {
  if (node instanceof HTMLElement && Number(node.style.webkitLineClamp) > 0)
    node.style.display = '-webkit-box';
}
