// One field that finds everything the user has written.
import { useEffect, useRef } from 'react';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import { useSubmitOnEnter } from '#platform/screen/window/useSubmitOnEnter.ts';
import { BaseStore } from '#services/BaseStore.ts';
import type { RootRoutes } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './HomeSearch.module.css';
import { SearchResultPane } from './SearchResultPane.tsx';
import { useSearchKeyword } from './useSearchKeyword.ts';
import { SEARCH_PLACEHOLDER } from './useSearchMatches.ts';

/**
 * Runs the search page on two texts: searchKeyword is what the field shows, while currentKeyword
 * decides between the hint and the results. Typing goes to updateDraftKeyword; Enter and the
 * search button share one function that commits the text and leaves the field. Leaving the field
 * by any route also runs commitOnEndEditing through onBlur. This limit binds what the user types,
 * not a value set from code.
 */
const LONGEST_KEYWORD = 100;

/**
 * SearchPage is rendered as an element, so its hooks belong to a component of its own. ResultList
 * adds the bottom inset inside its scroller.
 */
export const HomeSearch = screenObserver<BaseStore, ScreenProps<RootRoutes, 'HomeSearch'>>(
  BaseStore,
  (props) => <SearchPage {...props} />,
  { showSafeBottom: false },
);

function SearchPage({ navigation, route }: ScreenProps<RootRoutes, 'HomeSearch'>) {
  const insetTop = useSafeAreaStore(({ top }) => top);
  const field = useRef<HTMLInputElement>(null);
  const keyword = useSearchKeyword(route.params?.keywords);
  const { searchKeyword, currentKeyword } = keyword;
  // Blurring fires onBlur at once, and does nothing when the field no longer has the focus.
  const leaveField = () => field.current?.blur();
  const search = () => {
    // Blank text ends here with the focus still in the field. Trimming serves this test alone: "
    // tea " is committed with its spaces.
    if (searchKeyword.trim() === '') return;
    // Committed before the blur, because the blur itself runs commitOnEndEditing.
    keyword.commitKeyword(searchKeyword);
    leaveField();
  };
  const submitOnEnter = useSubmitOnEnter(search);
  // Earlier, the keyboard would push the page about while it comes in.
  useEffect(
    () =>
      navigation.addListener('transitionEnd', ({ data }) => {
        // Reads the element, not searchKeyword: the listener is renewed only with navigation and
        // would see the text of an old render. A page opened with a keyword has a filled field and
        // gets no focus.
        if (!data.closing && field.current?.value === '') field.current.focus();
      }),
    [navigation],
  );

  return (
    <>
      <search className={css.bar} style={{ marginTop: insetTop + 8 }}>
        <button type="button" className={`flush ${css.back}`} aria-label="返回" onClick={navigation.goBack}>
          <IconFont name="icon_left" size={30} />
        </button>
        <div className={css.field}>
          <input
            {...submitOnEnter}
            ref={field}
            type="text"
            aria-label={SEARCH_PLACEHOLDER}
            placeholder={SEARCH_PLACEHOLDER}
            maxLength={LONGEST_KEYWORD}
            enterKeyHint="search"
            autoComplete="off"
            autoCorrect="off"
            value={searchKeyword}
            onChange={(event) => keyword.updateDraftKeyword(event.target.value)}
            onBlur={keyword.commitOnEndEditing}
          />
          {searchKeyword !== '' && (
            <button
              type="button"
              className={`small ${css.clear}`}
              aria-label="清除"
              onClick={() => {
                // The reset comes first, so the commitOnEndEditing that a blur sets off here runs
                // after it.
                keyword.resetKeyword();
                leaveField();
              }}
            >
              <IconFont name="icon_error" size={9} color="var(--card)" />
            </button>
          )}
        </div>
        <button
          type="button"
          className={css.search}
          data-ready={searchKeyword !== ''}
          aria-label="搜索"
          onClick={search}
        >
          <IconFont name="icon_search" size={24} />
        </button>
      </search>
      {currentKeyword === '' ? (
        <button type="button" className={css.hint} onClick={leaveField}>
          {SEARCH_PLACEHOLDER}
        </button>
      ) : (
        // A scroll closes the keyboard. A tap takes the focus by itself, after it has found what it was meant for.
        <div className={css.results} onTouchMove={leaveField}>
          <SearchResultPane keywords={currentKeyword} />
        </div>
      )}
    </>
  );
}
