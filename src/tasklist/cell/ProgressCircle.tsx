// A ring that fills clockwise from the top, and at its end becomes a disc with a check mark. Its style does the moving.
import css from './ProgressCircle.module.css';

interface ProgressCircleProps {
  /** 0 to 1. */
  progress: number;
  size: number;
  strokeWidth: number;
  /** Of the part that is not filled. */
  bgColor: string;
  progressColor: string;
  /** The first showing never moves. */
  showAnimation?: boolean;
}

/** Layout pixels. */
const CHECK_WIDTH = 2;

export function ProgressCircle({
  progress,
  size,
  strokeWidth,
  bgColor,
  progressColor,
  showAnimation = false,
}: ProgressCircleProps) {
  const centre = size / 2;
  const circle = { cx: centre, cy: centre, r: (size - strokeWidth) / 2, strokeWidth };
  const length = 2 * Math.PI * circle.r;
  return (
    <svg
      className={css.ring}
      data-animated={showAnimation}
      data-full={progress === 1}
      width={size}
      height={size}
      aria-hidden
    >
      <circle className={css.track} {...circle} stroke={bgColor} />
      <circle
        className={css.arc}
        {...circle}
        stroke={progressColor}
        // An empty arc with round ends would show as a dot.
        strokeLinecap={progress === 0 ? 'butt' : 'round'}
        strokeDasharray={length}
        strokeDashoffset={length * (1 - progress)}
        transform={`rotate(-90 ${centre} ${centre})`}
      />
      <g transform={`scale(${size})`}>
        <path
          className={css.check}
          d="M.25 .5C.35 .7 .4 .7 .45 .65C.5 .6 .7 .4 .75 .35"
          strokeWidth={CHECK_WIDTH / size}
          pathLength={1}
        />
      </g>
    </svg>
  );
}
