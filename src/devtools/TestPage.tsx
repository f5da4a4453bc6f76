// The developers' workbench: any account, version and data in a few presses. Only developer mode leads here.
import { type ComponentType, useRef, useState } from 'react';
import { useSafeAreaStore } from '#core/screen/useSafeAreaStore.ts';
import { BaseStore } from '#services/BaseStore.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { ImpersonateTestPanel } from './account/ImpersonateTestPanel.tsx';
import { TestAccountBox } from './account/TestAccountBox.tsx';
import { RecurringTaskTestPanel } from './data/RecurringTaskTestPanel.tsx';
import { ACTION_SECTIONS } from './page/actionSections.ts';
import { filterSections, includesText } from './page/filterSections.ts';
import { StatusCard } from './page/StatusCard.tsx';
import { TestField } from './page/TestField.tsx';
import { ActionChip, ActionChips, TestSection } from './page/TestSection.tsx';
import { VersionTestPanel } from './page/VersionTestPanel.tsx';
import css from './TestPage.module.css';

const VIEW_AS_USER = 'impersonate';
const DEFAULT_OPEN_SECTIONS: ReadonlySet<string> = new Set(['nav', VIEW_AS_USER]);

const PANELS: readonly { key: string; title: string; subtitle: string; Panel: ComponentType }[] = [
  {
    key: 'recurring',
    title: '周期任务时区',
    subtitle: '批量创建各种重复规则，方便跨时区对比',
    Panel: RecurringTaskTestPanel,
  },
  {
    key: 'version',
    title: '更新测试',
    subtitle: '模拟本机版本，看强制更新、最近更新和更新日志',
    Panel: VersionTestPanel,
  },
];

/** Milliseconds until the keyboard stands. */
const KEYBOARD_TIME = 280;

export const TestPage = screenObserver(BaseStore, useWorkbench, { showSafeBottom: false });

function useWorkbench() {
  const top = useSafeAreaStore((insets) => insets.top);
  const bottom = useSafeAreaStore((insets) => insets.bottom);
  const [query, setQuery] = useState('');
  const [toggled, setToggled] = useState<Readonly<Record<string, boolean>>>({});
  const viewAsUser = useRef<HTMLDivElement>(null);

  const filtering = query.trim() !== '';
  const isOpen = (key: string) => toggled[key] ?? DEFAULT_OPEN_SECTIONS.has(key);
  const frameOf = (key: string) => ({
    open: filtering || isOpen(key),
    filtering,
    onToggle: () => setToggled({ ...toggled, [key]: !isOpen(key) }),
  });
  const areAllOpen = ACTION_SECTIONS.every(({ key }) => isOpen(key));
  const toggleAll = () =>
    setToggled({ ...toggled, ...Object.fromEntries(ACTION_SECTIONS.map(({ key }) => [key, !areAllOpen])) });
  const keepInSight = () =>
    setTimeout(
      () => viewAsUser.current?.scrollIntoView({ behavior: 'smooth', block: 'start' }),
      KEYBOARD_TIME,
    );

  const sections = filterSections(query, ACTION_SECTIONS);
  const panels = PANELS.filter(({ title, subtitle }) => includesText(query, [title, subtitle]));
  return (
    <div className={`scroller ${css.page}`} style={{ paddingTop: top + 8, paddingBottom: bottom + 160 }}>
      <header className={css.header}>
        <h1>测试工具</h1>
        {!filtering && (
          <button type="button" className={css.link} onClick={toggleAll}>
            {areAllOpen ? '全部收起' : '全部展开'}
          </button>
        )}
        <p>按分组查找。危险操作会先确认。</p>
      </header>
      <search className={css.filter}>
        <TestField
          placeholder="搜索，例如 日记、上传、相册"
          enterKeyHint="search"
          value={query}
          onChangeText={setQuery}
        />
        {query !== '' && (
          <button type="button" className={css.link} onClick={() => setQuery('')}>
            清除
          </button>
        )}
      </search>
      <StatusCard>{includesText(query, ['测试账号', '顺延登录', '登录']) && <TestAccountBox />}</StatusCard>
      {includesText(query, ['以该用户查看', '口令', '查看']) && (
        <div ref={viewAsUser} className={css.viewAsUser}>
          <TestSection
            title="以该用户查看"
            subtitle="粘贴管理后台签发的口令，短时进入该用户"
            flush
            {...frameOf(VIEW_AS_USER)}
          >
            <ImpersonateTestPanel onInputFocus={keepInSight} />
          </TestSection>
        </div>
      )}
      {sections.map(({ key, title, subtitle, danger, count, actions, showsBlock, Block }) => (
        <TestSection key={key} {...{ title, subtitle, danger, count }} {...frameOf(key)}>
          {showsBlock && Block && <Block />}
          <ActionChips>
            {actions.map((action) => (
              <ActionChip
                key={action.key}
                label={action.label}
                danger={action.danger}
                onPress={action.onPress}
              />
            ))}
          </ActionChips>
        </TestSection>
      ))}
      {panels.length > 0 && <h2 className={css.heading}>专项面板</h2>}
      {panels.map(({ key, title, subtitle, Panel }) => (
        <TestSection key={key} {...{ title, subtitle }} flush {...frameOf(key)}>
          <Panel />
        </TestSection>
      ))}
      {sections.length + panels.length === 0 && <p className={css.nothing}>没有匹配的操作</p>}
    </div>
  );
}
