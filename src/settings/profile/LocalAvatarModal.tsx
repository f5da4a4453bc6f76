// The choice of an avatar: one that comes with the app, or a photo.
import { BUILT_IN_AVATARS } from '#account/avatars/avatars.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { HeaderModal } from '#ui/overlays/HeaderModal.tsx';
import css from './LocalAvatarModal.module.css';

/**
 * Shows the built-in avatars as tiles, under a header with a button for photos. It keeps no state
 * and saves nothing: each press goes to a callback, and the caller writes the choice and hides the
 * sheet.
 */
interface LocalAvatarModalProps {
  /** Gets the key of the avatar. */
  onPressItem: (key: string) => void;
  onPressPhotos: () => void;
}

/**
 * The key of an entry is what onPressItem gets, the picture is just for show. The index serves the
 * spoken label alone: index 0 is read as 头像 1.
 */
export const LocalAvatarModal = ({ onPressItem, onPressPhotos }: LocalAvatarModalProps) => (
  <>
    <HeaderModal
      title="选择头像"
      renderRight={() => (
        <PressableOpacity className={css.album} onPress={onPressPhotos}>
          <IconFont name="icon_photo" size={16} />
          相册
        </PressableOpacity>
      )}
    />
    <div className={css.tiles}>
      {Object.entries(BUILT_IN_AVATARS).map(([key, picture], index) => (
        <PressableOpacity
          key={key}
          className={css.tile}
          aria-label={`头像 ${index + 1}`}
          onPress={() => onPressItem(key)}
        >
          <img src={picture} alt="" />
        </PressableOpacity>
      ))}
    </div>
  </>
);
