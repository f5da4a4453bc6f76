// One message to the makers and the conversation below it, which lives on the server.
import { observer } from 'mobx-react-lite';
import { useEffect, useEffectEvent, useState } from 'react';
import { getUserHeaderImage } from '#account/avatars/avatars.ts';
import type { Api } from '#core/api/Api.ts';
import { API_PATHS } from '#core/api/apiPaths.ts';
import { NETWORK_FAILURE } from '#core/api/ApiResult.ts';
import { isDeleted } from '#core/schema/bookkeeping.ts';
import { Suggestion } from '#core/schema/Suggestion.ts';
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import { useObject } from '#platform/objectdb/useDatabase.ts';
import { BaseStore } from '#services/BaseStore.ts';
import type { RootRoutes } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { useUser } from '#services/useStores.ts';
import { UploadType } from '#sync/storage/UploadType.ts';
import { ZButton } from '#ui/controls/ZButton.tsx';
import { Avatar } from '#ui/media/Avatar.tsx';
import { uploadStore } from '#ui/media/uploads/UploadStore.ts';
import appIcon from '#ui/overlays/appIcon.svg';
import { easyTaskListModalStore } from '#ui/overlays/easyTaskListModalStore.ts';
import { showToastError } from '#ui/overlays/showToast.ts';
import { getYMDHMS, PicturesToOpen } from './feedbackParts.tsx';
import { markAsRead } from './feedbackRecords.ts';
import css from './SuggestionDetail.module.css';

/**
 * Replies carry no id here, so the thread uses their place in the list as key.
 */
interface Reply {
  createdBy: { name: string; isFormal: boolean; profilePicUrl?: string | null };
  createdAt: string | number;
  content: string;
  attachment?: string[];
}

const LONGEST_REPLY = 2000;
/** Pixels, three for each on the screen. */
const AVATAR_HEIGHT = 150;
/** The makers have the app's icon. */
const MAKERS_PICTURE = 'kestova';

/**
 * The route brings only the record's id; the message itself is looked up in the local database,
 * the replies on the server.
 */
export const SuggestionDetail = screenObserver<BaseStore, ScreenProps<RootRoutes, 'SuggestionDetail'>>(
  BaseStore,
  ({ api, route }) => <Feedback api={api} id={route.params.sid} />,
  { navProps: { title: '我的反馈' } },
);

/**
 * Both checks come before Thread, so its hooks run only for a record that exists and isn't
 * deleted. An unknown id ends in the same notice as a deleted record.
 */
const Feedback = observer(function Feedback({ api, id }: { api: Api; id: string }) {
  const feedback = useObject(Suggestion, id);
  if (!feedback || isDeleted(feedback.docStatus)) return <p className={css.missing}>数据异常</p>;
  return <Thread api={api} feedback={feedback} />;
});

const Thread = observer(function Thread({ api, feedback }: { api: Api; feedback: Suggestion }) {
  const { _id, attachment } = feedback;
  const { replies, answer } = useReplies(api, _id);
  // The effect event sees the current record without being a dependency, so the message is marked
  // as read when the thread appears and not again whenever the record changes.
  const onOpen = useEffectEvent(() => markAsRead(feedback));
  useEffect(() => onOpen(), []);
  return (
    <div className={css.thread}>
      <div className={`scroller ${css.texts}`}>
        <section className={css.asked}>
          <h2>{feedback.content}</h2>
          <PicturesToOpen
            addresses={uploadStore.picturesOf({ type: UploadType.suggestion, oid: _id }, attachment)}
          />
          <time>{getYMDHMS(feedback.createdAt)}</time>
        </section>
        {replies.map((reply, index) => (
          <ReplyCard key={index} reply={reply} />
        ))}
      </div>
      <footer className={css.answer}>
        <ZButton title="回复" onPress={answer} />
      </footer>
    </div>
  );
});

/** Without an answer, those that are known. */
async function fetchReplies(
  api: Api,
  feedback: { uid: string; sid: string },
  known: readonly Reply[] = [],
): Promise<readonly Reply[]> {
  // A failed request and an answer without a list both fall back to `known`. An empty list is
  // truthy and therefore replaces it.
  const { success, data } = await api.post(API_PATHS.POST_SUGGESTION_REPLY_LIST, feedback);
  return (success && (data as { data?: Reply[] }).data) || known;
}

/** The sheet of an answer keeps its text until the server has it. */
function useReplies(api: Api, sid: string) {
  // Loads the replies and offers `answer`, which opens the sheet to write one. The sheet hands its
  // text and its own closing function to `send`, which posts the reply, closes the sheet and loads
  // the list again.
  const { _id: uid } = useUser();
  const [replies, setReplies] = useState<readonly Reply[]>([]);
  // An empty text is not posted: the sheet just closes and the list is fetched afresh.
  const send = async (content: string, close: () => void) => {
    if (content !== '') {
      const { success, errCode } = await api.post(API_PATHS.POST_SUGGESTION_REPLY, { uid, sid, content });
      // A refusal was shown by the API client, in the server's words.
      if (errCode === NETWORK_FAILURE) showToastError({ text1: '网络异常，请稍后重试' });
      // Leaving before `close` keeps the sheet open with its text, for another try.
      if (!success) return;
    }
    // Closed before the list is fetched, so the user doesn't wait for the second request once the
    // reply has been accepted.
    close();
    // The list is fetched whole instead of adding the reply to it, so replies that came meanwhile
    // appear too. If that fails, those known when the sheet was opened stay.
    setReplies(await fetchReplies(api, { uid, sid }, replies));
  };
  // Runs at the start and again for another user or message. No known replies are passed on, so a
  // failed load for a new message can't show those of the one before.
  useEffect(() => {
    void fetchReplies(api, { uid, sid }).then(setReplies);
  }, [api, uid, sid]);
  return {
    replies,
    // `send` is the one from the render in which the button was pressed, and so are the replies
    // that it falls back to.
    answer: () =>
      easyTaskListModalStore.show({
        title: '',
        navTitle: '回复',
        placeHolder: '',
        maxLength: LONGEST_REPLY,
        onEditText: send,
      }),
  };
}

function ReplyCard({ reply: { createdBy, createdAt, content, attachment = [] } }: { reply: Reply }) {
  // The makers are recognised by the name of their picture, not by `isFormal`. Anyone else's
  // picture is asked for at 150 pixels, which is 50 on the screen at three for each.
  const isMakers = createdBy.profilePicUrl === MAKERS_PICTURE;
  return (
    <article className={css.reply}>
      <header>
        <Avatar src={isMakers ? appIcon : getUserHeaderImage(createdBy, AVATAR_HEIGHT)} />
        <div>
          {createdBy.name}
          <time>{getYMDHMS(createdAt)}</time>
        </div>
      </header>
      <p>{content}</p>
      <PicturesToOpen addresses={attachment} />
    </article>
  );
}
