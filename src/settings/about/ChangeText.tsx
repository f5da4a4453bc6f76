// One version with all that it has brought.
import css from './ChangeText.module.css';
import { changeLines, type ChangeLogEntry, publishedDay } from './versionCalls.ts';

/**
 * Without a date or title the entry loses only that element. A description such as "A / B" becomes
 * two list items.
 */
interface ChangeTextProps {
  entry: ChangeLogEntry;
  /**
   * Only the page with the full log sets it; the sheet of recent updates marks no version.
   */
  isCurrent?: boolean;
}

export const ChangeText = ({ entry, isCurrent = false }: ChangeTextProps) => (
  <section className={css.entry}>
    <h3>
      {entry.version}
      {isCurrent && <em>当前</em>}
      {entry.publishedAt && <time>{publishedDay(entry.publishedAt)}</time>}
    </h3>
    {entry.title && <strong>{entry.title}</strong>}
    <ul>
      {changeLines(entry.description).map((line) => (
        <li key={line}>{line}</li>
      ))}
    </ul>
  </section>
);
