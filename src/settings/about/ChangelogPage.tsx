// All versions by year. Important ones stand in full; the small ones between them are folded into one row.
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import css from '#ui/settings/settingsPage.module.css';
import { BaseStore } from '#services/BaseStore.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import { LoadingView } from '#ui/overlays/Loading.tsx';
import { appVersion } from './appVersion.ts';
import ownCss from './ChangelogPage.module.css';
import { ChangeText } from './ChangeText.tsx';
import { groupByYear, groupLog, type LogRow } from './groupLog.ts';
import { changeLines, versionLog } from './versionCalls.ts';

/**
 * The two words stand for a log without rows. An array is a loaded log even when it is empty, so
 * the page tells the cases apart by `typeof log === 'object'` and not by length.
 */
type Log = 'loading' | 'failed' | readonly LogRow[];

export const ChangelogPage = screenObserver(BaseStore, () => <ChangeLog />, {
  navProps: { title: '更新日志' },
  showSafeBottom: true,
});

/**
 * Turns the null of an unanswered request into 'failed'. An empty list is truthy, so it goes
 * through groupLog and ends as the note that there is no log yet, without a button to retry.
 */
async function loadLog(): Promise<Log> {
  const entries = await versionLog();
  return entries ? groupLog(entries) : 'failed';
}

/**
 * Keeps the state of the request, while Years keeps which row is open. Exactly one of the three
 * branches below is drawn for each state.
 */
function ChangeLog() {
  const [log, setLog] = useState<Log>('loading');
  useEffect(() => {
    void loadLog().then(setLog);
  }, []);
  // Going back to 'loading' first takes the button off the screen, so a second press can't start
  // another request beside this one.
  const retry = () => {
    setLog('loading');
    void loadLog().then(setLog);
  };
  return (
    <>
      {log === 'loading' && <LoadingView />}
      {log === 'failed' && (
        <div className={ownCss.failed}>
          暂时无法加载
          <button type="button" onClick={retry}>
            重试
          </button>
        </div>
      )}
      {typeof log === 'object' && (
        <div className={`scroller ${css.page}`}>
          <Years rows={log} />
        </div>
      )}
    </>
  );
}

/**
 * An observer of its own because it reads appVersion.effective, which changes when an override is
 * set: the heading and the mark on the current version then follow.
 */
const Years = observer(function Years({ rows }: { rows: readonly LogRow[] }) {
  // The open row is known by identity, not by version. That works because groupByYear passes on
  // the very arrays that it gets in `rows`; copies made there would leave no row open. One row at
  // most is open, since opening another replaces it.
  const [openRow, setOpenRow] = useState<LogRow | null>(null);
  // Sections have the newest version as key, not the year, because a year can come twice:
  // groupByYear compares a row only with the section before it, so 2026, no date, 2026 gives three
  // sections. The `!` rely on groupLog never making an empty row. A run of just one small version
  // has length 1 and so stands in full, like an important one.
  return (
    <>
      <div className={ownCss.current}>
        当前版本
        <strong>{appVersion.effective}</strong>
      </div>
      {rows.length === 0 && <p className={ownCss.empty}>暂无更新日志</p>}
      {groupByYear(rows).map(({ year, rows: rowsOfYear }) => (
        <section key={rowsOfYear[0]![0]!.version} className={ownCss.year}>
          {year && <h2>{year}</h2>}
          <div className={ownCss.rows}>
            {rowsOfYear.map((row) => (
              <div key={row[0]!.version} className={ownCss.row}>
                {row.length === 1 ? (
                  <ChangeText entry={row[0]!} isCurrent={row[0]!.version === appVersion.effective} />
                ) : (
                  <MinorRow
                    entries={row}
                    isOpen={row === openRow}
                    onPress={() => setOpenRow(row === openRow ? null : row)}
                  />
                )}
              </div>
            ))}
          </div>
        </section>
      ))}
    </>
  );
});

interface MinorRowProps {
  entries: LogRow;
  isOpen: boolean;
  onPress: () => void;
}

/** A run of small versions. */
function MinorRow({ entries, isOpen, onPress }: MinorRowProps) {
  // Entries are newest first, so the last one is the lower end: 2.1.3 and 2.1.2 give "2.1.2 –
  // 2.1.3".
  const range = `${entries.at(-1)!.version} – ${entries[0]!.version}`;
  const count = `${entries.length} 个小更新`;
  // Opened, each version shows just the first line of its description, or of its title when the
  // description is empty. With neither, changeLines gives an empty array and the text stays blank.
  return (
    <>
      <button
        type="button"
        className={`flush ${ownCss.range}`}
        aria-expanded={isOpen}
        aria-label={`${range}，${count}`}
        onClick={onPress}
      >
        <span>
          {range}
          <small>{count}</small>
        </span>
        <IconFont name="icon_right" size={20} color="var(--sub-title)" />
      </button>
      {isOpen && (
        <ul className={ownCss.minor}>
          {entries.map(({ version, description, title }) => (
            <li key={version}>
              <b>{version}</b>
              <span>{changeLines(description || title)[0]}</span>
            </li>
          ))}
        </ul>
      )}
    </>
  );
}
