// A tag that is being made or changed. Its colours follow the finger, so they live outside React.
import { createTagDoc, queryTagDoc, updateTagDoc } from '#core/records/taskDocs.ts';
import type { Tag } from '#core/schema/Tag.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import { newObjectId } from '#platform/objectdb/objectId.ts';
import { showToastError } from '#ui/overlays/showToast.ts';
import { ColorValue, type Hsva } from '#ui/pickers/ColorValue.ts';
import { contrastRatioFromHsv } from '#ui/pickers/hsv.ts';
import { colorsInUse, ownTags, TAG_COLORS } from './ownTags.ts';

type Look = Pick<Tag, 'title' | 'color' | 'titleColor'>;

export class TagDraft {
  /** Known before the tag is made, so that a second press makes no second one. */
  readonly newId = newObjectId();
  title: string;
  readonly color: ColorValue;
  /** Of the name on the tag's colour; null leaves it to the theme. Up to date for all who follow the colour. */
  titleColor: string | null;
  readonly #tagId: string | null;
  readonly #opened: Look;

  constructor(tag: Tag | null) {
    this.#tagId = tag?._id ?? null;
    this.title = tag?.title ?? '';
    this.color = new ColorValue(tag?.color ?? firstFreeColor());
    this.titleColor = tag ? tag.titleColor : inkOn(this.color.channels, WHITE);
    this.#opened = this.#look();
    this.color.subscribe(() => {
      this.titleColor = inkOn(this.color.channels, this.titleColor);
    });
  }

  setTitle(title: string): void {
    this.title = title;
  }

  /** True when the tag is stored. Otherwise the user is told why. */
  save(): boolean {
    if (this.title.trim() === '') {
      showToastError({ text1: '别忘了输入标签名🤨' });
      return false;
    }
    // Another device may have deleted it since.
    const tag = this.#tagId && queryTagDoc(this.#tagId);
    const changes = this.#changes();
    if (tag && Object.keys(changes).length === 0) return true;
    currentOwner().realm.write(() => {
      if (tag) updateTagDoc(tag, changes);
      else createTagDoc({ _id: this.newId, ...this.#look() });
    });
    return true;
  }

  #look(): Look {
    return { title: this.title, color: this.color.current(), titleColor: this.titleColor };
  }

  /** Only what the user changed: the rest may be newer by now than what the editor opened with. */
  #changes(): Partial<Look> {
    const { title, color, titleColor } = this.#look();
    const isColored = color !== this.#opened.color || titleColor !== this.#opened.titleColor;
    return {
      ...(title !== this.#opened.title && { title }),
      // The one was chosen for the other.
      ...(isColored && { color, titleColor }),
    };
  }
}

function firstFreeColor(): string {
  const inUse = colorsInUse(ownTags());
  return TAG_COLORS.find(({ color }) => !inUse.has(color))?.color ?? '#FAEBD7';
}

const WHITE = '#ffffff';
const BLACK = '#000000';
/** WCAG asks it of small text. White or black always has it. */
const LEAST_CONTRAST = 4.5;
/** Stands for whatever shines through a tag that is half transparent. */
const UNKNOWN_GROUND = { h: 0, s: 0, v: 70 };

/** The ink that the name has, as long as it can be read. */
function inkOn(color: Hsva, ink: string | null): string {
  const ground = color.a > 0.5 ? color : UNKNOWN_GROUND;
  const [kept, other] = ink === BLACK ? [BLACK, WHITE] : [WHITE, BLACK];
  const contrast = contrastRatioFromHsv(ground, { h: 0, s: 0, v: kept === BLACK ? 0 : 100 });
  return contrast < LEAST_CONTRAST ? other : kept;
}
