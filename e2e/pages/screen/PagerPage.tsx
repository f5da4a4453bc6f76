// An endless pager above a pager of tabs.
import { useState } from 'react';
import { EndlessPager } from '#platform/screen/pagers/EndlessPager.tsx';
import { PagerMotion } from '#platform/screen/pagers/PagerMotion.ts';
import { TabPager } from '#platform/screen/pagers/TabPager.tsx';

/** What costs time to draw, as in the week view. */
const TASKS = Array.from({ length: 50 }, (_, task) => task);

export function PagerPage() {
  // The initialiser function runs for the first render's state, so later renders keep the same
  // motion and with it the pager's place. Its 2 has to agree with the start of `week` below.
  const [weeks] = useState(() => new PagerMotion(2));
  // Follows the pager through `onPageChange`. The button asks the motion for `week + 1` and leaves
  // this state alone.
  const [week, setWeek] = useState(2);
  const [tabs, setTabs] = useState(['a', 'b', 'c']);
  const [tab, setTab] = useState(0);
  // A tab put in front moves the others up by one, so the index moves too: with "b" shown at 1, it
  // is still "b" at 2 afterwards. React renders both changes together, so no render pairs the new
  // list with the old index.
  const addFirstTab = () => {
    setTabs(['new', ...tabs]);
    setTab(tab + 1);
  };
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
          pageKeys={tabs}
          index={tab}
          onIndexChange={setTab}
          renderPage={(index) => <div className="card fill">{`Tab ${tabs[index]}`}</div>}
        />
      </div>
      <button onClick={() => setTab(2)}>{`Tab index ${tab}`}</button>
      <button onClick={addFirstTab}>Add a first tab</button>
    </div>
  );
}
