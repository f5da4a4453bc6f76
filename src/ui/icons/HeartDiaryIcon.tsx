// A notebook with a heart: the sign of a day on which the user has written in the diary.

interface HeartDiaryIconProps {
  color: string;
  /** Layout pixels. */
  size?: number;
}

export const HeartDiaryIcon = ({ color, size = 24 }: HeartDiaryIconProps) => (
  <svg
    viewBox="0 0 24 24"
    width={size}
    height={size}
    color={color}
    fill="none"
    stroke="currentColor"
    strokeWidth={1.2}
    strokeLinecap="round"
    strokeLinejoin="round"
    role="img"
    aria-label="有日记"
  >
    <rect x="4.5" y="3" width="15" height="18" rx="3" strokeWidth={1.5} />
    <path
      d="M12 13.1c-2.4-1.5-3.5-2.7-3.5-4.1a1.9 1.9 0 0 1 3.5-1 1.9 1.9 0 0 1 3.5 1c0 1.4-1.1 2.6-3.5 4.1Z"
      fill="currentColor"
      fillOpacity={0.3}
    />
    <path d="M9.3 16.7h5.4" />
  </svg>
);
