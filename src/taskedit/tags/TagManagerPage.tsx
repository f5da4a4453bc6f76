// All tags of the user, to be named, coloured and deleted.
import { MARGIN_16 } from '#core/constants.ts';
import { useResults } from '#platform/objectdb/useDatabase.ts';
import { BaseStore } from '#services/BaseStore.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { type SwipeAction, SwipeActionRow } from '#tasklist/cell/SwipeActionRow.tsx';
import { uiStore } from '#tasklist/uiStore.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { ReadableWidth } from '#ui/controls/ReadableWidth.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { deleteTag, ownTags } from './ownTags.ts';
import { TagDot } from './TagEditorSheet.tsx';
import css from './TagManagerPage.module.css';

/**
 * Lists the tags that `ownTags` finds and turns presses into requests to `uiStore.tagEditor`: a
 * row sends its tag, the button below the list sends null for a new one. A swipe action goes to
 * `deleteTag` instead. The page renders no editor of its own; the sheet that answers is the one in
 * TagModalContainer, so that has to be mounted for a press to show anything.
 */
const ACTIONS: readonly SwipeAction[] = [{ title: '删除', color: '#dd2c00' }];

/**
 * No inset above, MARGIN_16 at the sides and below.
 */
const COLUMN = { padding: `0 ${MARGIN_16}px ${MARGIN_16}px` };

export const TagManagerPage = screenObserver(
  BaseStore,
  function TagManagerPage() {
    const tags = useResults(ownTags());
    // `onSwipe` ignores which action was chosen, since ACTIONS has just one. A second entry there
    // would delete the tag as well until the handler tells them apart, as the one in
    // TagModalContainer does.
    return (
      <div className={`scroller ${css.page}`}>
        <ReadableWidth style={COLUMN}>
          <ul className={css.rows}>
            {tags.items.map((tag) => (
              <li key={tag._id} className={css.row}>
                <SwipeActionRow data={ACTIONS} onSwipe={() => deleteTag(tag)}>
                  <PressableOpacity
                    className={`flush ${css.tag}`}
                    onPress={() => uiStore.tagEditor.show({ tag })}
                  >
                    <TagDot color={tag.color} />
                    <span className={css.title}>{tag.title}</span>
                  </PressableOpacity>
                </SwipeActionRow>
              </li>
            ))}
          </ul>
          <PressableOpacity
            className={css.add}
            data-testid="tag-add"
            aria-label="添加标签"
            onPress={() => uiStore.tagEditor.show({ tag: null })}
          >
            <IconFont name="icon_add" size={16} />
            添加
          </PressableOpacity>
        </ReadableWidth>
      </div>
    );
  },
  { navProps: { title: '标签管理' }, showSafeBottom: true },
);
