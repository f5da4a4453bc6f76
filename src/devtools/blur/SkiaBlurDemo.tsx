// Frosted glass in drawings: what it blurs, how strongly, and how the diary uses it.
import { type ReactNode, useState } from 'react';
import { Logger } from '#core/diagnostics/Logger.ts';
import { TestCard, TestCards } from '#devtools/page/TestCard.tsx';
import { SkiaLockedDiaryCard } from '#diary/DayDiaryCard.tsx';
import { BaseStore } from '#services/BaseStore.ts';
import { screenObserver } from '#services/screenObserver.tsx';
import { READABLE_MAX_WIDTH } from '#ui/controls/layoutWidths.ts';
import { usePaneSize } from '#ui/controls/PaneSizeProvider.tsx';
import { LockIcon } from '#ui/icons/outlineIcons.ts';
import { FrostedCanvas } from './FrostedCanvas.tsx';
import css from './SkiaBlurDemo.module.css';

const AMOUNTS = [5, 10, 15, 20, 30, 50];
const log = new Logger();

export const SkiaBlurDemo = screenObserver<BaseStore, object>(BaseStore, useSamples, {
  navProps: { title: '毛玻璃测试' },
  showSafeBottom: false,
});

function useSamples() {
  const [blur, setBlur] = useState(15);
  const width = Math.min(usePaneSize().width, READABLE_MAX_WIDTH) - 64;
  return (
    <TestCards>
      <h2 className={css.heading}>画布毛玻璃演示</h2>
      <div className={css.warning}>
        <p>画布里的毛玻璃只能模糊同一块画布里、画在它下面的内容，模糊不了旁边的普通界面元素。</p>
        <p>正确的做法：把需要模糊的内容也画进画布里。</p>
      </div>
      <TextSample width={width} />
      <TestCard title="1. 纯画布毛玻璃（正确做法）">
        <FrostedCanvas
          width={width}
          height={200}
          background="#667eea"
          blur={blur}
          glass={{ x: 20, y: 50, width: width - 40, height: 100, radius: 16, fill: white(0.3) }}
          shapes={
            <>
              <circle cx={50} cy={40} r={30} fill={white(0.3)} />
              <circle cx={width - 60} cy={80} r={40} fill={white(0.2)} />
              <circle cx={80} cy={160} r={25} fill={white(0.25)} />
            </>
          }
        >
          <Caption top={80}>
            <strong>毛玻璃效果区域</strong>
            背景被模糊了
          </Caption>
        </FrostedCanvas>
        <p className={css.quiet}>模糊程度: {blur}</p>
        <div className={css.amounts}>
          {AMOUNTS.map((amount) => (
            <button key={amount} type="button" aria-pressed={amount === blur} onClick={() => setBlur(amount)}>
              {amount}
            </button>
          ))}
        </div>
      </TestCard>
      <TestCard title="2. 日记锁定效果模拟">
        <FrostedCanvas
          width={width}
          height={150}
          background="#11998e"
          blur={15}
          glass={{ x: 0, y: 0, width, height: 150, radius: 12, fill: white(0.25) }}
          shapes={<DiaryShapes width={width} />}
        >
          <div className={css.locked}>
            <LockIcon size={36} color="#555" />
            内容已锁定
          </div>
        </FrostedCanvas>
      </TestCard>
      <TestCard title="3. 深色毛玻璃">
        <FrostedCanvas
          width={width}
          height={180}
          background="#fc4a1a"
          blur={blur}
          glass={{ x: 20, y: 40, width: width - 40, height: 100, radius: 16, fill: 'rgb(0 0 0 / 0.4)' }}
          shapes={
            <>
              <circle cx={width - 40} cy={30} r={35} fill={white(0.3)} />
              <circle cx={60} cy={140} r={30} fill={white(0.2)} />
            </>
          }
        >
          <Caption top={70}>
            <strong>深色毛玻璃</strong>
          </Caption>
        </FrostedCanvas>
      </TestCard>
      <TestCard title="4. Android 方案：画出来的锁定卡片">
        <p className={css.quiet}>卡片不模糊真实的内容，而是画出模拟的内容再模糊。</p>
      </TestCard>
      <SkiaLockedDiaryCard onPress={logPress} />
      <SkiaLockedDiaryCard onPress={logPress} />
      <TestCard title="画布毛玻璃的限制">
        <ul className={css.limits}>
          <li>只能模糊画在画布里的内容</li>
          <li>不能模糊普通的界面元素（文字、容器、图片）</li>
          <li>
            要模糊这些元素，需要：
            <br />
            1. 在画布里把内容重新画一遍，或
            <br />
            2. 先截图再模糊（性能差），或
            <br />
            3. 使用只有 iOS 提供的原生模糊视图
          </li>
        </ul>
      </TestCard>
    </TestCards>
  );
}

const white = (opacity: number) => `rgb(255 255 255 / ${opacity})`;

const logPress = () => log.log('点击了锁定卡片');

const Caption = ({ top, children }: { top: number; children: ReactNode }) => (
  <div className={css.caption} style={{ top }}>
    {children}
  </div>
);

function TextSample({ width }: { width: number }) {
  const [hasFont] = useState(() => document.fonts.check('16px sans-serif'));
  return (
    <TestCard title="0. 文字测试">
      <svg width={width} height={60} className={css.text}>
        {hasFont ? (
          <text x={20} y={35}>
            画布里的文字 Hello 123
          </text>
        ) : (
          <rect x={20} y={25} width={150} height={12} rx={4} />
        )}
      </svg>
      <p className={css.quiet}>字体状态: {hasFont ? '✅ 已加载' : '❌ 未加载'}</p>
    </TestCard>
  );
}

const DiaryShapes = ({ width }: { width: number }) => (
  <>
    <circle cx={30} cy={30} r={15} fill="#fff" />
    <circle cx={30} cy={30} r={10} fill="#ff6b6b" />
    {[
      { x: 55, y: 20, width: 150, height: 12, opacity: 0.9 },
      { x: 55, y: 38, width: 200, height: 10, opacity: 0.7 },
      { x: 20, y: 60, width: width - 60, height: 10, opacity: 0.6 },
      { x: 20, y: 78, width: width - 100, height: 10, opacity: 0.6 },
      { x: 20, y: 96, width: width - 80, height: 10, opacity: 0.6 },
      { x: 20, y: 114, width: 120, height: 10, opacity: 0.6 },
    ].map((bar) => (
      <rect key={bar.y} {...bar} rx={4} fill="#fff" />
    ))}
  </>
);
