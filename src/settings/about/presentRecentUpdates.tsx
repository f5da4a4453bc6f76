// The sheet "最近更新": what the latest important versions have brought.
import { Shared } from '#core/shared/Shared.ts';
import { rootNavigation } from '#services/RootRoutes.ts';
import { ZButton } from '#ui/controls/ZButton.tsx';
import { ChangeText } from './ChangeText.tsx';
import css from './presentRecentUpdates.module.css';
import type { ChangeLogEntry } from './versionCalls.ts';

/** `onSeen` is called when the sheet has come up. */
export function presentRecentUpdates(entries: readonly ChangeLogEntry[], onSeen: () => void): void {
  // Read once, so both buttons act on the store that showed the sheet, even if another has taken
  // its place since. Without a store nothing is shown and `onSeen` is never called.
  const modal = Shared.baseStore?.bottomModalStore;
  const readAll = async () => {
    // The page is opened only after the sheet has gone. Since that takes time, whether navigation
    // is ready is asked afterwards, just before it is used.
    await modal?.hide();
    if (rootNavigation.isReady()) rootNavigation.navigate('ChangelogPage');
  };
  modal?.show({
    contentHeight: ['72%'],
    modalProps: {
      label: '最近更新',
      onDidPresent: onSeen,
      footer: (
        <footer className={css.footer}>
          <ZButton title="知道了" onPress={() => void modal.hide()} />
          <button type="button" className={css.all} onClick={() => void readAll()}>
            查看完整更新日志
          </button>
        </footer>
      ),
    },
    // Entries are drawn in the order given; runVersionCheck passes them newest first and at most
    // three.
    renderContent: () => (
      <div className={css.body}>
        <h2>最近更新</h2>
        {entries.map((entry) => (
          <ChangeText key={entry.version} entry={entry} />
        ))}
      </div>
    ),
  });
}
