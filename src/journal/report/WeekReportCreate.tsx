// Builds a report of the week from its tasks. Its preview is still to come, so only the developers' page leads here.
import { formatDateToYMD, moveDays } from '#core/dates/day.ts';
import { getCurrentWeek } from '#core/dates/week.ts';
import { buildWeekFilmItems } from '#journal/review/buildWeekFilmItems.ts';
import { BaseStore, type PageContext } from '#services/BaseStore.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { ZButton } from '#ui/controls/ZButton.tsx';
import { RLTab, RLTabs } from '#ui/tabs/RLTabs.tsx';
import { DragList } from './DragList.tsx';
import { ReportRows } from './ReportRows.ts';
import css from './WeekReportCreate.module.css';

/**
 * Reads the tasks of the current week and the next into two separate ReportRows when the page's
 * store is built. The view below gives each its own tab and DragList, so reordering or merging in
 * one week leaves the other as it was.
 */
class WeekReportStore extends BaseStore {
  readonly thisWeek: ReportRows;
  readonly nextWeek: ReportRows;

  constructor(context: PageContext) {
    super(context);
    const [firstDay] = getCurrentWeek();
    this.thisWeek = this.#readWeek(firstDay!);
    this.nextWeek = this.#readWeek(moveDays(firstDay!, 7));
  }

  /**
   * Turns a week's items into titles, leaving out whatever is not a task. Repeated titles must
   * stay in, because ReportRows counts them: "a", "b", "a" becomes row a with duration 2 and row b
   * with 1.
   */
  #readWeek(firstDay: Date): ReportRows {
    const items = buildWeekFilmItems(this.realm, this.user, formatDateToYMD(firstDay));
    return new ReportRows(items.filter(({ type }) => type === 'task').map(({ title }) => title));
  }
}

export const WeekReportCreate = screenObserver<WeekReportStore, object>(
  WeekReportStore,
  ({ pageStore: { thisWeek, nextWeek } }) => (
    <div className={css.page}>
      <RLTabs>
        <RLTab title="本周">
          <DragList report={thisWeek} />
        </RLTab>
        <RLTab title="下周">
          <DragList report={nextWeek} />
        </RLTab>
      </RLTabs>
      <ZButton title="预览" disabled style={{ margin: '8px 16px' }} />
    </div>
  ),
  { navProps: { title: '周报生成' }, showSafeBottom: true },
);
