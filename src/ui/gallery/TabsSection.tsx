// Tab views with both kinds of bar, for the gallery. Each page says when it was built.
import { useState } from 'react';
import { RLTab, RLTabs } from '#ui/tabs/RLTabs.tsx';
import { SegmentTabBar } from '#ui/tabs/SegmentTabBar.tsx';
import { Specimen, Specimens } from './Specimen.tsx';
import css from './TabsSection.module.css';

const LISTS = ['全部', '未分类', '硬装', '软装', '家电', '水电改造', '厨房和卫生间', '保洁'];

let builtPages = 0;

function Page({ name }: { name: string }) {
  const [serial] = useState(() => ++builtPages);
  return <p className={css.page}>{`${name} · 第${serial}个创建`}</p>;
}

export function TabsSection() {
  const [report, setReport] = useState('');
  return (
    <Specimens>
      <Specimen name="RLTabs, SegmentTabBar" height={160}>
        <RLTabs
          renderTabBar={(bar) => <SegmentTabBar {...bar} />}
          onChangeTab={({ i, from }) => setReport(`${from}→${i}`)}
        >
          <RLTab title="常规任务">
            <Page name="常规" />
          </RLTab>
          <RLTab title="周期任务">
            <Page name="周期" />
          </RLTab>
          <RLTab title="已完成">
            <Page name="完成" />
          </RLTab>
        </RLTabs>
        <output className={css.report}>{report}</output>
      </Specimen>
      <Specimen name="RLTabs locked" height={160}>
        <RLTabs locked renderTabBar={(bar) => <SegmentTabBar {...bar} />}>
          <RLTab title="不能滑动">
            <Page name="锁定一" />
          </RLTab>
          <RLTab title="只能点击">
            <Page name="锁定二" />
          </RLTab>
        </RLTabs>
      </Specimen>
      <Specimen name="RLTabs, TabBar" height={160}>
        <RLTabs>
          {LISTS.map((title) => (
            <RLTab key={title} title={title}>
              <Page name={title} />
            </RLTab>
          ))}
        </RLTabs>
      </Specimen>
    </Specimens>
  );
}
