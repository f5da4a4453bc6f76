// What a page is laid out with, for the gallery: panes, bars and the floating add button.
import { useState } from 'react';
import type { ScreenProps, ScreenTable } from '#platform/screen/navigation/ScreenTable.ts';
import { DrawerCell } from '#services/home/DrawerCell.tsx';
import { HomeNavBar } from '#services/home/HomeNavBar.tsx';
import { NavBar } from '#services/NavBar.tsx';
import { BottomDraggableBox } from '#ui/controls/BottomDraggableBox.tsx';
import { PaneSizeProvider, usePaneSize } from '#ui/controls/PaneSizeProvider.tsx';
import { PaneStack } from '#ui/controls/PaneStack.tsx';
import { useCalendarType } from '#ui/controls/useCalendarType.ts';
import { useWindowClass } from '#ui/controls/useWindowClass.ts';
import { VKToolBar } from '#ui/controls/VKToolBar.tsx';
import { ZButton } from '#ui/controls/ZButton.tsx';
import { IconFont } from '#ui/icons/IconFont.tsx';
import css from './LayoutSection.module.css';
import { Specimen, Specimens } from './Specimen.tsx';

interface PaneRoutes {
  Day: { number: number };
}

function DayPage({ navigation, route }: ScreenProps<PaneRoutes, 'Day'>) {
  const { width, height } = usePaneSize();
  const { number } = route.params;
  return (
    <div className={css.day}>
      <NavBar title={`第${number}天`} />
      <p>{`${width} × ${height}`}</p>
      <ZButton title="下一天" onPress={() => navigation.push('Day', { number: number + 1 })} />
    </div>
  );
}

const PANE_SCREENS: ScreenTable<PaneRoutes> = { Day: DayPage };

export const LayoutSection = () => (
  <Specimens>
    <Specimen name="useWindowClass, useCalendarType">
      <WindowFacts />
    </Specimen>
    <Specimen name="HomeNavBar">
      <HomeNavBar />
      <HomeNavBar
        renderRightView={() => (
          <button type="button" className="icon-button" aria-label="更多">
            <IconFont name="icon_more" size={20} />
          </button>
        )}
      />
    </Specimen>
    <Specimen name="DrawerCell">
      <DrawerCell title="日程" isSelected onPress={() => {}} />
      <DrawerCell title="乐乐幼升小资料准备和面试安排，还有体检和复查" onPress={() => {}} />
    </Specimen>
    <Specimen name="PaneStack, NavBar">
      <PaneStack<PaneRoutes>
        screens={PANE_SCREENS}
        route={{ name: 'Day', params: { number: 1 } }}
        style={{ height: 200 }}
      />
    </Specimen>
    <Specimen name="BottomDraggableBox">
      <AddButton />
    </Specimen>
    <Specimen name="VKToolBar">
      <input className={css.input} placeholder="点这里打开键盘" aria-label="日记" />
    </Specimen>
    <VKToolBar
      leftContent={
        <button type="button" className={css.photo} aria-label="添加图片">
          <IconFont name="icon_photo" size={22} />
        </button>
      }
    />
  </Specimens>
);

function WindowFacts() {
  const { windowClass, width, height, isWide, isExpanded } = useWindowClass();
  const { weekTitle, weekTask } = useCalendarType();
  return (
    <div className={css.facts}>
      <p>{`${width} × ${height}: ${windowClass}${isWide ? ', isWide' : ''}${isExpanded ? ', isExpanded' : ''}`}</p>
      <p style={{ fontSize: weekTitle, fontWeight: 600 }}>周三</p>
      <p style={{ fontSize: weekTask }}>晨跑 5 公里</p>
    </div>
  );
}

function AddButton() {
  const [presses, setPresses] = useState(0);
  return (
    <PaneSizeProvider style={{ height: 300 }} data-testid="pane">
      <output className={css.presses}>{`按了${presses}次`}</output>
      <BottomDraggableBox height={300} bottom={20} onPress={() => setPresses((count) => count + 1)} />
    </PaneSizeProvider>
  );
}
