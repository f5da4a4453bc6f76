// Makes an anniversary or changes one: its name, its day by the solar or the lunar calendar, and whether it comes again.
import { useRef, useState } from 'react';
import { Anniversary } from '#core/schema/Anniversary.ts';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { useDatabase, useObject } from '#platform/objectdb/useDatabase.ts';
import type { SheetHandle } from '#platform/screen/layers/Sheet.tsx';
import type { ScreenProps } from '#platform/screen/navigation/ScreenTable.ts';
import { GenericSettingCell } from '#ui/settings/GenericSettingCell.tsx';
import { BaseStore } from '#services/BaseStore.ts';
import { NavBar } from '#services/NavBar.tsx';
import type { RootRoutes } from '#services/RootRoutes.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { useTodayUpdateContext } from '#services/useTodayUpdateContext.ts';
import { UpdateTitleModal } from '#ui/overlays/UpdateTitleModal.tsx';
import { ReadableWidth } from '#ui/controls/ReadableWidth.tsx';
import { SelectCell } from '#ui/controls/SelectCell.tsx';
import { ZButton } from '#ui/controls/ZButton.tsx';
import { CommonTrueSheet } from '#ui/overlays/CommonTrueSheet.tsx';
import { HeaderModal } from '#ui/overlays/HeaderModal.tsx';
import { showToastError, showToastSuccess } from '#ui/overlays/showToast.ts';
import css from './AnniversaryCreatePage.module.css';
import { type AnniversaryFields, saveAnniversary } from './anniversaryDocs.ts';
import { describeDay, useTaskRepeat } from './anniversaryTexts.ts';
import { useDeleteAnniversary } from './CurrentAnniverysary.tsx';
import { AnniversaryRepeat, daysUntilDate } from './daysUntilDate.ts';
import { LunarCalendar } from './LunarCalendar.tsx';

/**
 * Without an `aid` in the route the editor makes a new anniversary; with one it changes the stored
 * one. Leaving is one step back, after a successful save or a confirmed deletion.
 */
export const AnniversaryCreatePage = screenObserver<
  BaseStore,
  ScreenProps<RootRoutes, 'AnniversaryCreatePage'>
>(BaseStore, ({ route, navigation }) => (
  <AnniversaryEditor aid={route.params?.aid} onLeave={() => navigation.goBack()} />
));

/**
 * `changed` holds the edits confirmed in the rows, and `fields` is what the rows show. The rows
 * report through `change`, and nothing reaches the database until `save` runs, so leaving the page
 * without it drops the edits.
 */
function AnniversaryEditor({ aid, onLeave }: { aid?: string; onLeave: () => void }) {
  const database = useDatabase();
  const stored = useObject(Anniversary, aid ?? '');
  const askAndDelete = useDeleteAnniversary();
  // Taken once, when the editor mounts. A plain `new Date()` in the render would give a new
  // anniversary another default date each time, and `differences` would compare against a moving
  // value.
  const [openedAt] = useState(() => new Date());
  const [changed, setChanged] = useState<Partial<AnniversaryFields>>({});
  // A ref and not state: it has its new value at once, so a second press that comes before the
  // next render already finds it set.
  const isSaved = useRef(false);
  // The edits lie over the stored values, so a field that was not edited shows what `stored` holds
  // at this render.
  const fields = { ...fieldsOf(stored, openedAt), ...changed };
  // Picking the lunar calendar without touching the day reports both `date` and `isLunar`, but
  // only `{ isLunar: true }` is added to `changed`. The date then stays out of the later update
  // and cannot overwrite one from another device.
  const change = (chosen: Partial<AnniversaryFields>) =>
    setChanged({ ...changed, ...differences(chosen, fields) });

  const save = () => {
    // A second press would make a second one.
    if (isSaved.current) return;
    // Without any edit there is nothing worth rescuing, so opening a deleted anniversary and
    // pressing save must not bring it back.
    const isChanged = Object.keys(changed).length > 0;
    // An existing anniversary gets `changed` alone, a new one needs the complete `fields`. Without
    // an `aid` the first call returns true, so the second cannot run and make a duplicate. With
    // one, the second runs only after the first has returned false.
    isSaved.current =
      saveAnniversary(database, aid, aid ? changed : fields) ||
      // What was written on one that another device has deleted meanwhile makes a new one.
      (isChanged && saveAnniversary(database, undefined, fields));
    // Reached when the anniversary is gone and nothing was edited. The flag is still false and the
    // page stays open, so an edit followed by another press can still save.
    if (!isSaved.current) {
      showToastError({ text1: '纪念日不存在' });
      return;
    }
    showToastSuccess({ text1: aid ? '修改成功' : '创建成功' });
    onLeave();
  };

  return (
    <>
      <NavBar
        renderTitleView={() => <CountdownTitle stored={stored} />}
        renderRightView={() => (
          <button type="button" className={`flush ${css.save}`} onClick={save}>
            保存
          </button>
        )}
      />
      <div className={`scroller ${css.page}`}>
        <ReadableWidth>
          <div className={css.rows}>
            <NameRow title={fields.title} onChange={(title) => change({ title })} />
            <DayRow {...fields} onChange={(date, isLunar) => change({ date, isLunar })} />
            <RepeatRow repeat={fields.repeat} onChange={(repeat) => change({ repeat })} />
          </div>
        </ReadableWidth>
      </div>
      {aid && (
        <ReadableWidth style={{ padding: 'var(--s-16) 0' }}>
          <ZButton title="删除" onPress={() => askAndDelete({ _id: aid }, onLeave)} />
        </ReadableWidth>
      )}
    </>
  );
}

/**
 * Defaults stand in for null and undefined only: a stored empty title, `false` or 0 passes through
 * `??` unchanged. For a new anniversary `stored` is null and the defaults are what the rows start
 * with.
 */
const fieldsOf = (stored: Anniversary | null, openedAt: Date): AnniversaryFields => ({
  title: stored?.title ?? '',
  date: stored?.date ?? openedAt,
  isLunar: stored?.isLunar ?? false,
  repeat: stored?.repeat ?? AnniversaryRepeat.none,
});

/** Whoever confirms a value as it was has not changed it. */
const differences = (chosen: Partial<AnniversaryFields>, shown: AnniversaryFields) =>
  Object.fromEntries(
    Object.entries(chosen).filter(
      ([name, value]) => JSON.stringify(value) !== JSON.stringify(shown[name as keyof AnniversaryFields]),
    ),
  );

/** Of what is stored, not of what is being changed. */
function CountdownTitle({ stored }: { stored: Anniversary | null }) {
  useTodayUpdateContext();
  const { isGone, diffDay } = daysUntilDate(stored);
  return (
    <h1 className={css.title}>
      {isGone && '已过去'}
      {diffDay}天
    </h1>
  );
}

const ROW = { borderRadius: 'var(--r-8)' };

/**
 * The row keeps no copy of the name. The sheet hands over the finished text once, and the new
 * title comes back down from the editor as a prop.
 */
function NameRow({ title, onChange }: { title: string; onChange: (title: string) => void }) {
  const sheet = useRef<SheetHandle>(null);
  return (
    <>
      <GenericSettingCell
        title="名称"
        detail={title}
        style={ROW}
        onPress={() => void sheet.current?.present()}
      />
      <CommonTrueSheet ref={sheet} label="纪念日名称">
        <AnniversaryTitleSheet
          title={title}
          onEditText={(text) => {
            onChange(text);
            void sheet.current?.dismiss();
          }}
        />
      </CommonTrueSheet>
    </>
  );
}

const LONGEST_NAME = 100;

const AnniversaryTitleSheet = (props: { title: string; onEditText: (text: string) => void }) => (
  <UpdateTitleModal
    {...props}
    navTitle="纪念日名称"
    placeHolder="节日、生日、相识的日子"
    maxLength={LONGEST_NAME}
    sendLabel="确定名称"
    sendTestID="anniversary-name-send"
  />
);

/**
 * Day and calendar come back in one call because they are confirmed together. Two separate calls
 * to `change` would both spread the same old `changed`, and the second would undo the first.
 */
interface DayRowProps extends Pick<AnniversaryFields, 'date' | 'isLunar'> {
  onChange: (date: Date, isLunar: boolean) => void;
}

/**
 * `LunarCalendar` reads its props only when it mounts. Counting `openings` up changes its `key`,
 * so it is mounted anew with the current `date` and `isLunar`. The space below is at least 50
 * pixels: an inset of 0 gives 34 + 16, one of 40 gives 56.
 */
function DayRow({ date, isLunar, onChange }: DayRowProps) {
  const sheet = useRef<SheetHandle>(null);
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  /** A picker starts afresh each time: what was not confirmed is forgotten. */
  const [openings, setOpenings] = useState(0);
  return (
    <>
      <GenericSettingCell
        title="日期"
        detail={describeDay(date, isLunar)}
        style={ROW}
        onPress={() => void sheet.current?.present(() => setOpenings(openings + 1))}
      />
      <CommonTrueSheet ref={sheet} label="日期">
        <div style={{ paddingBottom: Math.max(insetBottom, 34) + 16 }}>
          <LunarCalendar
            key={openings}
            date={date}
            initLunar={isLunar}
            onPressDate={(day, lunar) => {
              onChange(day, lunar);
              void sheet.current?.dismiss();
            }}
          />
        </div>
      </CommonTrueSheet>
    </>
  );
}

/**
 * Choosing a repeat confirms it at once: one press reports the value and closes the sheet, with no
 * button in between.
 */
function RepeatRow({ repeat, onChange }: { repeat: number; onChange: (repeat: number) => void }) {
  const sheet = useRef<SheetHandle>(null);
  return (
    <>
      <GenericSettingCell
        title="重复"
        detail={useTaskRepeat(repeat)}
        style={ROW}
        onPress={() => void sheet.current?.present()}
      />
      <CommonTrueSheet ref={sheet} label="重复">
        <AnniversaryRepeatModal
          repeat={repeat}
          onPressRepeat={(chosen) => {
            onChange(chosen);
            void sheet.current?.dismiss();
          }}
        />
      </CommonTrueSheet>
    </>
  );
}

interface AnniversaryRepeatModalProps {
  repeat: number;
  onPressRepeat: (repeat: number) => void;
}

/**
 * The choices come from `AnniversaryRepeat` itself, so a value added there gets a row here without
 * a change. It also needs an entry in the labels of `useTaskRepeat`, or its row reads "无".
 */
function AnniversaryRepeatModal({ repeat, onPressRepeat }: AnniversaryRepeatModalProps) {
  const insetBottom = useSafeAreaStore(({ bottom }) => bottom);
  return (
    <div style={{ paddingBottom: insetBottom + 16 }}>
      <HeaderModal title="重复" />
      {Object.values(AnniversaryRepeat).map((value) => (
        <RepeatChoice
          key={value}
          value={value}
          isSelected={value === repeat}
          onPress={() => onPressRepeat(value)}
        />
      ))}
    </div>
  );
}

/**
 * `value` is taken out because the cell shows its text instead; `isSelected` and `onPress` go on
 * to `SelectCell` as they are.
 */
const RepeatChoice = ({ value, ...cell }: { value: number; isSelected: boolean; onPress: () => void }) => (
  <SelectCell {...cell} title={useTaskRepeat(value)} />
);
