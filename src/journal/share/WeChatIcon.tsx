// Two speech bubbles in one colour, for tiles that are no place for WeChat's own.
export const WeChatIcon = ({ size }: { size: number }) => (
  <svg viewBox="0 0 24 24" width={size} height={size} fill="currentColor" aria-hidden>
    <path
      opacity={0.32}
      d="M15.4 8.6c4 0 7.1 2.6 7.1 5.9 0 1.8-1 3.5-2.6 4.6l.5 2.1-2.3-1.2c-.9.3-1.8.4-2.7.4-4 0-7.1-2.6-7.1-5.9s3.1-5.9 7.1-5.9Z"
    />
    <path d="M9.2 3C4.7 3 1.2 5.9 1.2 9.5c0 2 1.1 3.8 2.9 5l-.6 2.4 2.7-1.4c.8.2 1.6.4 2.5.4a6.8 6.8 0 0 1-.3-1.9c0-3.8 3.4-6.8 7.8-7h.5C15.6 4.6 12.7 3 9.2 3Z" />
  </svg>
);
