// A message to the makers of the app: what is wrong, or what is missing.
import { observer } from 'mobx-react-lite';
import { type TouchEvent, useLayoutEffect } from 'react';
import { viewport } from '#platform/screen/window/viewport.ts';
import css from '#ui/settings/settingsPage.module.css';
import { BaseStore } from '#services/BaseStore.ts';
import { NavBar } from '#services/NavBar.tsx';
import { rootNavigation } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { useUser } from '#services/useStores.ts';
import { UploadType } from '#sync/storage/UploadType.ts';
import { ReadableWidth } from '#ui/controls/ReadableWidth.tsx';
import { ZButton } from '#ui/controls/ZButton.tsx';
import { NoteEditor } from '#ui/editor/NoteEditor.tsx';
import { UploadComponent } from '#ui/media/UploadComponent.tsx';
import { showToastError, showToastSuccess } from '#ui/overlays/showToast.ts';
import { FEEDBACK_TYPES, feedbackDraft, type FeedbackType } from './FeedbackDraft.ts';
import { useSuggestionNoti } from './feedbackRecords.ts';
import ownCss from './SuggestionPage.module.css';

const LONGEST_MESSAGE = 2000;
const MOST_PICTURES = 3;

/**
 * The bar is drawn by the page itself because it carries a button on its right, so no title is
 * given in `navProps`. The form's contents live in `feedbackDraft`, outside the components, and
 * unmounting the page doesn't by itself discard them.
 */
export const SuggestionPage = screenObserver(
  BaseStore,
  () => (
    <>
      <NavBar title="反馈&建议" renderRightView={() => <OwnFeedback />} />
      <FeedbackForm />
    </>
  ),
  { showSafeBottom: true },
);

/**
 * It is rendered as an element, so the hook inside belongs to this component and not to the bar.
 * The hook stands first in its `&&`, which lets it run at each draw; behind another condition it
 * would break React's rule of hooks.
 */
const OwnFeedback = () => (
  <button type="button" className={ownCss.own} onClick={() => rootNavigation.navigate('SuggestionList')}>
    我的反馈
    {useSuggestionNoti() && <span className={ownCss.dot} role="img" aria-label="有新回复" />}
  </button>
);

/**
 * Works on the shared draft, so it needs nothing from the form. `feedbackDraft.submit()` answers
 * with a truth value, and a false one is explained to the user as a missing message.
 */
function submit(): void {
  if (feedbackDraft.submit()) showToastSuccess({ text1: '提交成功!', text2: '谢谢你的声音' });
  else showToastError({ text1: '请输入建议' });
}

/** The form was dragged. Within the message that scrolls or selects its text. */
function closeKeyboard({ target }: TouchEvent): void {
  // A touch keeps the element it began on as its target. A drag that starts in the message and
  // leaves it therefore still keeps the keyboard open.
  if (!(target instanceof HTMLTextAreaElement)) viewport.dismissKeyboard();
}

/**
 * The form has no state of its own: what the user picks, types or uploads is written to
 * `feedbackDraft`, and as an observer the form draws again from there.
 */
const FeedbackForm = observer(function FeedbackForm() {
  // The id is what the effect below depends on, so a change of account while the form is mounted
  // opens the draft anew.
  const { _id: userId } = useUser();
  // Before anything is drawn: the last words may be another account's.
  useLayoutEffect(() => feedbackDraft.open(userId), [userId]);
  // Read while drawing, so that the observer notices changes. `id` is also the `key` of the editor
  // and of the uploader: when the draft gets another id, both are mounted afresh and drop what
  // they held for the old one, and new pictures go under the new id.
  const { id, type, content, images } = feedbackDraft;
  // `minHeight: 0` lets this column become shorter than its contents. A flex item doesn't shrink
  // that far by default, and a long message could then push the submit button out of view.
  return (
    <ReadableWidth style={{ flex: 1, minHeight: 0, display: 'flex', flexDirection: 'column' }}>
      <div className={`scroller ${css.page}`} onTouchMove={closeKeyboard}>
        <div className={ownCss.types}>
          {(Object.keys(FEEDBACK_TYPES) as FeedbackType[]).map((each) => (
            <button
              key={each}
              type="button"
              className="small"
              aria-pressed={each === type}
              onClick={() => (feedbackDraft.type = each)}
            >
              {FEEDBACK_TYPES[each]}
            </button>
          ))}
        </div>
        <div className={ownCss.message}>
          <NoteEditor
            key={id}
            value={content}
            maxLength={LONGEST_MESSAGE}
            placeholder="感谢您宝贵的意见和建议，我们会认真阅读每一条消息！"
            onChangeContent={(text) => (feedbackDraft.content = text)}
          />
        </div>
        <div className={ownCss.pictures}>
          <UploadComponent
            key={id}
            type={UploadType.suggestion}
            oid={id}
            limitCnt={MOST_PICTURES}
            datas={images}
            onUpdateImages={(urls) => (feedbackDraft.images = urls)}
          />
        </div>
      </div>
      <ZButton title="提交" style={{ marginBottom: 'var(--s-12)' }} onPress={submit} />
    </ReadableWidth>
  );
});
