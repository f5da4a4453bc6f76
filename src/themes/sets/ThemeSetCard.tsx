// An official pair as a card: its own cover, or the day with the night beyond a diagonal.
import type { CSSProperties } from 'react';
import { imgUrlThumb } from '#core/api/imageAddresses.ts';
import type { ThemeSet } from '#themes/market/marketReplies.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './ThemeSetCard.module.css';

interface ThemeSetCardProps {
  item: ThemeSet;
  width: number;
  /**
   * Of the picture alone; the name stands below and adds to the card.
   */
  height: number;
  isSelected: boolean;
  onPress: () => void;
}

/**
 * A pair with its own cover shows that one over the light theme's background colour, which fills
 * the picture while the image is still transparent. Otherwise the covers of both themes are laid
 * together. An empty name is replaced by the two titles, and a missing title by the word for light
 * or dark.
 */
export function ThemeSetCard({ item, width, height, isSelected, onPress }: ThemeSetCardProps) {
  const { name, coverImg, light, dark } = item;
  // Asks for a copy that fits the card's width, for whichever of the three covers is drawn.
  const cover = (uri: string | null) => imgUrlThumb(uri, width);
  return (
    <PressableOpacity
      className={css.card}
      style={{ width }}
      activeOpacity={0.88}
      aria-pressed={isSelected}
      onPress={onPress}
    >
      <span className={css.picture} style={{ height, background: coverImg ? light.colors.bg : undefined }}>
        {coverImg ? (
          <FadeInImage uri={cover(coverImg)} />
        ) : (
          <>
            <FadeInImage uri={cover(light.coverImg)} />
            <FadeInImage uri={cover(dark.coverImg)} className={css.night} />
            <span className={css.border} />
          </>
        )}
        {isSelected && (
          <span className={css.mark}>
            <IconFont name="icon_select" size={14} />
          </span>
        )}
      </span>
      <span className={css.name}>{name || `${light.title || '浅色'} · ${dark.title || '深色'}`}</span>
    </PressableOpacity>
  );
}

/**
 * The image marks itself as loaded with an attribute on the element, so no state is kept and a
 * finished download doesn't draw the card again.
 */
interface FadeInImageProps {
  uri: string;
  className?: string;
  style?: CSSProperties;
}

/** Transparent until it has loaded; nothing without an address. */
const FadeInImage = ({ uri, className = '' }: FadeInImageProps) =>
  uri && (
    <img
      className={`${css.image} ${className}`}
      src={uri}
      alt=""
      onLoad={({ currentTarget }) => currentTarget.setAttribute('data-loaded', '')}
    />
  );
