// A drawer over a pager: the finger at the edge belongs to the drawer.
import { useState } from 'react';
import { Drawer } from '#platform/screen/layers/Drawer.tsx';
import { EndlessPager } from '#platform/screen/pagers/EndlessPager.tsx';

export function DrawerPage() {
  const [isOpen, setIsOpen] = useState(false);
  const [settled, setSettled] = useState('');
  return (
    <Drawer
      isOpen={isOpen}
      onChange={setIsOpen}
      onTransitionEnd={(open) => setSettled(open ? 'open' : 'closed')}
      isSwipeEnabled
      width={312}
      label="Lists"
      panel={<div className="page">{`Panel ${settled}`}</div>}
    >
      <EndlessPager renderPage={(page) => <div className="page">{`Day ${page}`}</div>} />
    </Drawer>
  );
}
