// The time of a change, as an ISO text. It must beat the version that it was made on, also when a device's clock was fast.

export function laterThan(previous: unknown, now: number): string {
  const previousTime = typeof previous === 'string' ? Date.parse(previous) : 0;
  return new Date(Math.max(now, previousTime + 1)).toISOString();
}
