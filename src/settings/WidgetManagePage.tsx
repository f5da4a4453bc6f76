// Puts the app's widgets on the home screen, where the device can do that.
import { useEffect, useState } from 'react';
import { AppLogger } from '#core/diagnostics/Logger.ts';
import { device, type WidgetPinModule } from '#platform/device/device.ts';
import { GenericSettingCell } from '#ui/settings/GenericSettingCell.tsx';
import { SettingGroup } from '#ui/settings/SettingGroup.tsx';
import css from '#ui/settings/settingsPage.module.css';
import { SettingTips } from '#ui/settings/SettingTips.tsx';
import { BaseStore } from '#services/BaseStore.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { WidgetIconFill } from '#ui/icons/filledIcons.ts';
import { showToastInfo } from '#ui/overlays/showToast.ts';
import ownCss from './WidgetManagePage.module.css';

const UNSUPPORTED = '当前设备不支持此功能（需 Android 8.0 及以上）';

/**
 * The body is a component of its own, so a change of its hook state renders the rows again without
 * the page around them.
 */
export const WidgetManagePage = screenObserver(BaseStore, () => <Widgets />, {
  navProps: { title: '小组件管理' },
  showSafeBottom: true,
});

const renderIcon = () => (
  <span className={ownCss.icon}>
    <WidgetIconFill size={18} color="var(--main)" />
  </span>
);

function Widgets() {
  const { isSupported, isBusy, pin } = useWidgetPins();
  const detail = isBusy ? '添加中...' : '点击添加';
  return (
    <div className={`scroller ${css.page}`}>
      <section className={ownCss.card}>
        <h2>关于小组件</h2>
        <p>点击下方按钮可以快速将小组件添加到桌面，无需长按桌面手动添加。</p>
        <p>• 今日小组件：显示今天的任务和日程</p>
        <p>• 周小组件：显示本周的任务概览</p>
      </section>
      <SettingTips tips="快速添加到桌面" />
      <SettingGroup>
        <GenericSettingCell
          title="今日小组件"
          {...{ renderIcon, detail }}
          showSeparator
          onPress={() => void pin('pinTodayWidget')}
        />
        <GenericSettingCell
          title="周小组件"
          {...{ renderIcon, detail }}
          onPress={() => void pin('pinWeekWidget')}
        />
      </SettingGroup>
      {!isSupported && <p className={ownCss.unsupported}>{`⚠\uFE0F ${UNSUPPORTED}`}</p>}
      <SettingTips tips="使用说明" />
      <section className={ownCss.card}>
        <p>1. 点击上方按钮后，系统会弹出确认对话框</p>
        <p>2. 在对话框中点击&quot;添加&quot;按钮</p>
        <p>3. 小组件会自动出现在桌面上</p>
        <p>4. 长按小组件可以调整位置和大小</p>
      </section>
    </div>
  );
}

/**
 * Holds the state that both rows share. Support counts as absent until the device answers, and
 * stays so when there is no widgets module or the check fails; a tap before then gets the
 * unsupported text.
 */
function useWidgetPins() {
  const { widgets } = device;
  const [isSupported, setIsSupported] = useState(false);
  const [isBusy, setIsBusy] = useState(false);
  useEffect(() => {
    const refuse = (error: unknown) => AppLogger.warn('检查小组件支持失败:', error);
    // Without a module the whole chain is skipped, including `then`.
    widgets?.isSupported().then(setIsSupported, refuse);
  }, [widgets]);
  const pin = async (widget: 'pinTodayWidget' | 'pinWeekWidget') => {
    // One flag serves both rows: while one widget is being added, a tap on the other does nothing
    // either.
    if (isBusy) return;
    setIsBusy(true);
    // The assertion rests on `isSupported`, which turns true only through the answer of a widgets
    // module.
    const problem = isSupported ? await askLauncher(widgets!, widget) : UNSUPPORTED;
    if (problem) showToastInfo({ text1: problem });
    // Reached after a failed request too, since askLauncher turns errors into text. If it let them
    // through, the flag would stay set and block both rows.
    setIsBusy(false);
  };
  return { isSupported, isBusy, pin };
}

/** Gives what went wrong. Otherwise the launcher asks the user itself. */
async function askLauncher(
  widgets: WidgetPinModule,
  widget: 'pinTodayWidget' | 'pinWeekWidget',
): Promise<string | null> {
  try {
    // A false answer is a failure without an exception and gets a fixed text; a true one gives
    // null, so pin shows no toast.
    return (await widgets[widget]()) ? null : '添加失败，请稍后重试';
  } catch (error) {
    AppLogger.warn('固定小组件失败:', error);
    // An empty message needs the fallback, because pin takes an empty string for success and would
    // show nothing.
    return (error as Error).message || '添加失败';
  }
}
