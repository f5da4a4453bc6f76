// The night behind the memories. It moves only while it can be seen.
import { type Ref, useEffect, useImperativeHandle, useLayoutEffect, useRef } from 'react';
import { usePaneSize } from '#ui/controls/PaneSizeProvider.tsx';
import { Sky } from './Sky.ts';
import css from './StarryBackdrop.module.css';

interface StarryBackdropProps {
  ref?: Ref<Pick<Sky, 'sendMeteor'>>;
  /** Otherwise it stands still and costs nothing. */
  isMoving: boolean;
  /** Milliseconds since it rose: its stars may be lit already. */
  age: number;
}

export function StarryBackdrop({ ref, isMoving, age }: StarryBackdropProps) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const sky = useRef<Sky>(null);
  const { width, height } = usePaneSize();
  useLayoutEffect(() => {
    sky.current ??= new Sky(canvas.current!, age);
    sky.current.resize(width, height);
  }, [age, width, height]);
  useEffect(() => (isMoving ? sky.current!.run() : undefined), [isMoving]);
  useImperativeHandle(ref, () => sky.current!, []);
  return (
    <div className={css.night}>
      <canvas ref={canvas} />
    </div>
  );
}
