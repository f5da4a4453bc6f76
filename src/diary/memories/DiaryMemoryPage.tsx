// An older page of the diary under a night sky. A long press sends it away as a meteor and brings another one.
import { observer } from 'mobx-react-lite';
import { useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import { NAV_BAR_HEIGHT } from '#core/constants.ts';
import { dateFromDateOnly } from '#core/dates/day.ts';
import { hasDiaryContent } from '#core/records/hasDiaryContent.ts';
import type { Diary } from '#core/schema/Diary.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { Shared } from '#core/shared/Shared.ts';
import { dayOf, diariesOf } from '#diary/diaryEntries.ts';
import { DiaryGate } from '#diary/lock/DiaryGate.tsx';
import { useDatabase, useResults } from '#platform/objectdb/useDatabase.ts';
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import { useIsFocusedNew } from '#platform/screen/navigation/useNavigation.ts';
import { useDarkScreen } from '#platform/screen/window/useDarkScreen.ts';
import { BaseStore } from '#services/BaseStore.ts';
import type { RootRoutes } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { useUser } from '#services/useStores.ts';
import { UploadType } from '#sync/storage/UploadType.ts';
import { SHEET_MAX_WIDTH } from '#ui/controls/layoutWidths.ts';
import { PaneSizeProvider, usePaneSize } from '#ui/controls/PaneSizeProvider.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { EditIcon } from '#ui/icons/outlineIcons.ts';
import { ImagePreview } from '#ui/media/preview/ImagePreview.tsx';
import { uploadStore } from '#ui/media/uploads/UploadStore.ts';
import { CardFlight } from './CardFlight.ts';
import { DiaryMemoryCard } from './DiaryMemoryCard.tsx';
import css from './DiaryMemoryPage.module.css';
import { DrawAgainButton } from './DrawAgainButton.tsx';
import { toMemorySource } from './memoryDraw.ts';
import { MemorySession } from './MemorySession.ts';
import { REVEALED_AFTER, type Sky } from './Sky.ts';
import { StarryBackdrop } from './StarryBackdrop.tsx';

type MemoryProps = ScreenProps<RootRoutes, 'DiaryMemoryPage'>;

/**
 * The session and the opening time are kept here, outside the gate, and handed to `Memories`,
 * which may mount later than the page.
 */
export const DiaryMemoryPage = screenObserver<BaseStore, MemoryProps>(
  BaseStore,
  function DiaryMemoryPage({ route, navigation }) {
    const pages = useWrittenPages();
    const session = useDiaryMemorySession(pages, route.params?.startDiaryId);
    // Taken once, on the first render. If `Memories` mounts 2000 ms later, its age is past the 650
    // of `REVEALED_AFTER`, so the content is marked as risen at once.
    const [openedAt] = useState(() => performance.now());
    return (
      <DiaryGate onBack={() => navigation.goBack()}>
        <PaneSizeProvider className={css.page}>
          <Memories session={session} pages={pages} openedAt={openedAt} navigation={navigation} />
        </PaneSizeProvider>
      </DiaryGate>
    );
  },
  { showSafeBottom: false },
);

function useWrittenPages(): readonly Diary[] {
  const diaries = useResults(diariesOf(useDatabase(), useUser()));
  // Pages without content are neither drawn nor shown. The same array comes back until
  // `useResults` returns another object.
  return useMemo(() => diaries.items.filter(hasDiaryContent), [diaries]);
}

/** It outlives the lock: whoever comes back finds the same memory. */
function useDiaryMemorySession(pages: readonly Diary[], startId?: string): MemorySession {
  const { _id } = useUser();
  const [session] = useState(() => new MemorySession(_id));
  // `session.begin` returns the function that drops a start, and the effect uses it as cleanup: a
  // page closed before the stored showings are read chooses nothing any more. As an effect event
  // it takes the pages and `startId` of the latest render, without starting again when they
  // change.
  const begin = useEffectEvent(() => session.begin(pages.map(toMemorySource), startId));
  useEffect(() => begin(), []);
  return session;
}

interface MemoriesProps extends Pick<MemoryProps, 'navigation'> {
  session: MemorySession;
  pages: readonly Diary[];
  /** As `performance.now()` tells. */
  openedAt: number;
}

/** Layout pixels: around the card, and from the card to the edges of the bars. */
const SIDE = 20;
/**
 * Used twice, for the style of the stage and for the reckoning in `drawAgain`. If the two
 * differed, the meteor would not start where the card shrinks to.
 */
const ROOM_ABOVE = NAV_BAR_HEIGHT + 28;
const ROOM_BELOW = 116;
const HIGHEST_FRAME = 420;

const Memories = observer(function Memories({ session, pages, openedAt, navigation }: MemoriesProps) {
  const { top, bottom } = useInsets();
  const pane = usePaneSize();
  const isFocused = useIsFocusedNew();
  useDarkScreen(isFocused);
  const [isPreviewOpen, setIsPreviewOpen] = useState(false);
  // Behind the lock the night has fallen already.
  const [age] = useState(() => performance.now() - openedAt);
  const content = useRef<HTMLDivElement>(null);
  // This element is animated, not the card: the card has the page's id as its key and is replaced
  // with another page, while the stage stays and can fade the next one in.
  const stage = useRef<HTMLDivElement>(null);
  const sky = useRef<Pick<Sky, 'sendMeteor'>>(null);
  const [flight] = useState(() => new CardFlight());
  // Stops the steps still waiting when the screen unmounts, so that no draw or navigation follows.
  useEffect(() => () => flight.end(), [flight]);

  const { current } = session;
  // The session keeps only id and tip. A page no longer among `pages` leaves `diary` undefined:
  // the notice takes the card's place, and the buttons for editing and drawing go.
  const diary = pages.find(({ _id }) => _id === current?.id);
  const images = diary
    ? uploadStore.picturesOf({ type: UploadType.diary, oid: diary._id }, diary.images)
    : [];
  const width = Math.min(pane.width - 2 * SIDE, SHEET_MAX_WIDTH);

  // Finds the place where the card vanishes and the meteor starts. With a width of 350 and a room
  // of 500 it lies 0.38 * 350 = 133 left of the centre and 420 / 2 + 34 = 244 above it.
  const drawAgain = () => {
    const room = Math.max(0, pane.height - top - ROOM_ABOVE - bottom - ROOM_BELOW);
    const centre = { x: pane.width / 2, y: top + ROOM_ABOVE + room / 2 };
    const target = {
      x: centre.x - 0.38 * width,
      y: centre.y - Math.min(HIGHEST_FRAME, room) / 2 - 34,
    };
    // The card moves relative to itself, so it gets the difference; the meteor gets the place in
    // the pane. While a flight is under way another call does nothing, and where stillness is
    // wanted only the last function runs.
    flight.sendAway(
      stage.current!,
      { x: target.x - centre.x, y: target.y - centre.y },
      () => sky.current?.sendMeteor(target.x, target.y),
      () => {
        // With no candidate the session stays as it was, and the same page comes in again.
        session.drawAgain(pages.map(toMemorySource));
        Shared.triggerFeedback('impactMedium');
      },
    );
  };
  const edit = () =>
    navigation.navigate('DiaryWritePage', {
      date: dateFromDateOnly(dayOf(diary!)).getTime(),
      diaryId: diary!._id,
    });

  // The sky lies outside `content`, so it stays when `flight.leave` fades the rest. It moves only
  // while the screen has focus and the preview is shut.
  return (
    <>
      <StarryBackdrop ref={sky} isMoving={isFocused && !isPreviewOpen} age={age} />
      <div ref={content} className={css.content} data-risen={age > REVEALED_AFTER || undefined}>
        <div
          ref={stage}
          className={css.stage}
          style={{ top: top + ROOM_ABOVE, bottom: bottom + ROOM_BELOW, width }}
        >
          {diary ? (
            <DiaryMemoryCard
              key={diary._id}
              diary={diary}
              images={images}
              tip={current!.tip}
              onPressViewImages={() => setIsPreviewOpen(true)}
            />
          ) : (
            <p className={css.notice}>
              {session.ready ? '暂时没有更多回忆了，多写几篇日记再回来看看吧' : '正在挑选一条回忆…'}
            </p>
          )}
        </div>
        <header className={css.bar} style={{ paddingTop: top }}>
          <button
            type="button"
            className="icon-button flush"
            aria-label="返回"
            onClick={() => flight.leave(content.current!, navigation.goBack)}
          >
            <IconFont name="icon_left" size={26} />
          </button>
          {session.canGoBack && (
            <button
              type="button"
              className={css.previous}
              onClick={() => flight.turnBack(stage.current!, () => session.goBack())}
            >
              上一张
            </button>
          )}
          {diary && (
            <button type="button" className="icon-button flush" aria-label="编辑日记" onClick={edit}>
              <EditIcon size={20} color="currentColor" />
            </button>
          )}
        </header>
        {diary && (
          <footer className={css.footer} style={{ bottom: bottom + 2 }}>
            <DrawAgainButton onPress={drawAgain} />
          </footer>
        )}
      </div>
      <ImagePreview
        visible={isPreviewOpen && diary !== undefined}
        images={images.map((uri) => ({ uri }))}
        imageIndex={0}
        onRequestClose={() => setIsPreviewOpen(false)}
      />
    </>
  );
});

/**
 * A new object on each render: take the numbers out of it, as `Memories` does, rather than use it
 * as a dependency.
 */
const useInsets = () => ({
  top: useSafeAreaStore((store) => store.top),
  bottom: useSafeAreaStore((store) => store.bottom),
});
