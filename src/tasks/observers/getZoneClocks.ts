const MONTHS = Array.from({ length: 12 }, (_, month) => month);

/**
 * Tells the device's time zone from others by its clocks through the year. The views ask after every change, and the name of
 * the zone takes ten times as long.
 */
export function getZoneClocks(): string {
  const year = new Date().getFullYear();
  return MONTHS.map((month) => new Date(year, month, 15).getTimezoneOffset()).join();
}
