// What the user has written to the makers, each with the way to its conversation.
import { observer } from 'mobx-react-lite';
import type { Suggestion } from '#core/schema/Suggestion.ts';
import css from '#ui/settings/settingsPage.module.css';
import { BaseStore } from '#services/BaseStore.ts';
import { rootNavigation } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { UploadType } from '#sync/storage/UploadType.ts';
import { PressableOpacity } from '#ui/controls/PressableOpacity.tsx';
import { uploadStore } from '#ui/media/uploads/UploadStore.ts';
import { getYMDHMS, Pictures } from './feedbackParts.tsx';
import { hasNewReply, useFeedback } from './feedbackRecords.ts';
import ownCss from './SuggestionList.module.css';

/**
 * The page takes no route parameters: the messages come straight from the records, and `Messages`
 * does the reading.
 */
export const SuggestionList = screenObserver(BaseStore, () => <Messages />, {
  navProps: { title: '我的反馈' },
  showSafeBottom: true,
});

/**
 * Cards keep the order that `useFeedback` gives. With no messages the scroller stays empty,
 * without a text in its place.
 */
const Messages = observer(function Messages() {
  return (
    <div className={`scroller ${css.page}`}>
      {useFeedback().map((feedback) => (
        <MessageCard key={feedback._id} feedback={feedback} />
      ))}
    </div>
  );
});

/**
 * A press hands over the id alone, so the conversation page has to find the record by it. The card
 * doesn't write `hasRead`, so its label stays until the record itself is marked. A record whose
 * `hasRead` was never set counts as unread once `toClient` is true. The pictures are asked for by
 * the record's id together with its `attachment`, the same type and kind of id under which the
 * form uploads them.
 */
const MessageCard = observer(function MessageCard({ feedback }: { feedback: Suggestion }) {
  const { _id, content, attachment, createdAt } = feedback;
  return (
    <PressableOpacity
      className={ownCss.card}
      onPress={() => rootNavigation.navigate('SuggestionDetail', { sid: _id })}
    >
      <strong>{content}</strong>
      <Pictures addresses={uploadStore.picturesOf({ type: UploadType.suggestion, oid: _id }, attachment)} />
      <span className={ownCss.foot}>
        <time>{getYMDHMS(createdAt)}</time>
        {hasNewReply(feedback) && <em>有新回复</em>}
      </span>
    </PressableOpacity>
  );
});
