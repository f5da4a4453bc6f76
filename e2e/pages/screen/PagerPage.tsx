// An endless pager above a pager of tabs.
import { useState } from 'react';
import { EndlessPager } from '#platform/screen/pagers/EndlessPager.tsx';
import { PagerMotion } from '#platform/screen/pagers/PagerMotion.ts';
import { TabPager } from '#platform/screen/pagers/TabPager.tsx';

/** What costs time to draw, as in the week view. */
const TASKS = Array.from({ length: 50 }, (_, task) => task);
const TABS = ['a', 'b', 'c'];

export function PagerPage() {
  const [weeks] = useState(() => new PagerMotion(2));
  const [week, setWeek] = useState(2);
  const [tab, setTab] = useState(0);
  return (
    <div className="page">
      <button onClick={() => void weeks.turnTo(week + 1)}>{`Week ${week}`}</button>
      <div data-testid="weeks" style={{ height: 300 }}>
        <EndlessPager
          motion={weeks}
          onPageChange={setWeek}
          renderPage={(page) => (
            <div className="card fill">
              <h2>{`Page ${page}`}</h2>
              {TASKS.map((task) => (
                <p key={task}>{`Task ${task} of page ${page}`}</p>
              ))}
            </div>
          )}
        />
      </div>
      <div data-testid="tabs" style={{ height: 200 }}>
        <TabPager
          pageKeys={TABS}
          index={tab}
          onIndexChange={setTab}
          renderPage={(index) => <div className="card fill">{`Tab ${TABS[index]}`}</div>}
        />
      </div>
      <button onClick={() => setTab(2)}>{`Tab index ${tab}`}</button>
    </div>
  );
}
