// The signed-in user's tags, and the colours that are offered for them.
import { deleteTagDoc } from '#core/records/taskDocs.ts';
import { activeObjects } from '#core/records/recordLayer.ts';
import { Tag } from '#core/schema/Tag.ts';
import { currentOwner } from '#core/shared/SharedCommon.ts';
import type { Results } from '#platform/objectdb/Results.ts';

export function ownTags(): Results<Tag> {
  const { realm, user } = currentOwner();
  return activeObjects(realm, Tag).filtered('createdBy == $0', user);
}

export const deleteTag = (tag: Tag): void => currentOwner().realm.write(() => deleteTagDoc(tag));

/** In the order in which they are offered, with what a screen reader calls them. */
const COLOR_NAMES = {
  '#F0F0F0': '浅灰',
  '#FAF0E6': '亚麻',
  '#F5F5F5': '烟白',
  '#FFF8DC': '玉米丝',
  '#FFFACD': '柠檬绸',
  '#FFFFE0': '浅黄',
  '#FAFAD2': '浅金黄',
  '#FFFFF0': '象牙白',
  '#FFB6C1': '浅粉',
  '#FFC0CB': '粉红',
  '#FFA07A': '浅橙',
  '#FFDAB9': '蜜桃',
  '#87CEEB': '天蓝',
  '#ADD8E6': '浅蓝',
  '#B0E0E6': '粉蓝',
  '#AFEEEE': '浅青',
  '#E6E6FA': '薰衣草',
  '#D8BFD8': '浅紫',
  '#DDA0DD': '梅红',
  '#FAEBD7': '古董白',
  '#FFEBCD': '杏仁白',
  '#FFDEAD': '米黄',
  '#FFE4B5': '鹿皮',
  '#F5DEB3': '小麦',
};

export const TAG_COLORS = Object.entries(COLOR_NAMES).map(([color, name]) => ({ color, name }));

/** Other devices may have written a colour in small letters. */
export const colorsInUse = (tags: Results<Tag>): ReadonlySet<string> =>
  new Set(tags.items.map(({ color }) => color.toUpperCase()));
