// Sunrise and sunset where the device is, worked out from its time zone: no network, no location permission.
import { getDayOfYear } from 'date-fns/getDayOfYear';

interface Coords {
  /** Degrees, north and east positive. */
  latitude: number;
  longitude: number;
}

/** Minutes after local midnight. */
interface SunTimes {
  sunrise: number;
  sunset: number;
}

const COORDS_BY_TIME_ZONE = new Map<string, readonly [latitude: number, longitude: number]>([
  ['Asia/Shanghai', [31.23, 121.47]],
  ['Asia/Chongqing', [29.56, 106.55]],
  ['Asia/Harbin', [45.75, 126.65]],
  ['Asia/Urumqi', [43.83, 87.62]],
  ['Asia/Hong_Kong', [22.32, 114.17]],
  ['Asia/Macau', [22.2, 113.55]],
  ['Asia/Taipei', [25.03, 121.57]],
  ['Asia/Tokyo', [35.68, 139.69]],
  ['Asia/Seoul', [37.57, 126.98]],
  ['Asia/Singapore', [1.35, 103.82]],
  ['Asia/Bangkok', [13.76, 100.5]],
  ['Asia/Kolkata', [22.57, 88.36]],
  // The same zone, as Chromium names it
  ['Asia/Calcutta', [22.57, 88.36]],
  ['Asia/Dubai', [25.2, 55.27]],
  ['Europe/London', [51.51, -0.13]],
  ['Europe/Paris', [48.86, 2.35]],
  ['Europe/Berlin', [52.52, 13.41]],
  ['Europe/Moscow', [55.76, 37.62]],
  ['America/New_York', [40.71, -74.01]],
  ['America/Chicago', [41.88, -87.63]],
  ['America/Denver', [39.74, -104.99]],
  ['America/Los_Angeles', [34.05, -118.24]],
  ['America/Toronto', [43.65, -79.38]],
  ['America/Sao_Paulo', [-23.55, -46.63]],
  ['Australia/Sydney', [-33.87, 151.21]],
  ['Australia/Melbourne', [-37.81, 144.96]],
  ['Pacific/Auckland', [-36.85, 174.76]],
]);

/** For zones outside the table; the longitude then follows from the offset, 15 degrees an hour. */
const USUAL_LATITUDE = 32;

/** 06:00 and 18:00, for days on which the sun does not rise or not set. */
const USUAL_SUN_TIMES: SunTimes = { sunrise: 360, sunset: 1080 };

function guessCoords(): Coords {
  const known = COORDS_BY_TIME_ZONE.get(Intl.DateTimeFormat().resolvedOptions().timeZone);
  const [latitude, longitude] = known ?? [USUAL_LATITUDE, (-new Date().getTimezoneOffset() / 60) * 15];
  return { latitude, longitude };
}

/** The sun's centre at rise and set: half its disc and the refraction below the horizon. */
const ZENITH = 90.833;

const radians = (degrees: number) => (degrees * Math.PI) / 180;
const degrees = (radians: number) => (radians * 180) / Math.PI;
const sin = (angle: number) => Math.sin(radians(angle));
const cos = (angle: number) => Math.cos(radians(angle));
const wrap = (value: number, end: number) => ((value % end) + end) % end;

/** The algorithm of the Almanac for Computers, United States Naval Observatory, 1990. Null in polar day and night. */
function calcUsnoMinutes(day: Date, { latitude, longitude }: Coords, isSunrise: boolean): number | null {
  const longitudeHours = longitude / 15;
  const time = getDayOfYear(day) + ((isSunrise ? 6 : 18) - longitudeHours) / 24;

  const meanAnomaly = 0.9856 * time - 3.289;
  const trueLongitude = wrap(
    meanAnomaly + 1.916 * sin(meanAnomaly) + 0.02 * sin(2 * meanAnomaly) + 282.634,
    360,
  );
  const ascension = wrap(degrees(Math.atan(0.91764 * Math.tan(radians(trueLongitude)))), 360);
  // The arc tangent loses the quadrant; the ascension lies in that of the longitude.
  const quadrant = (Math.floor(trueLongitude / 90) - Math.floor(ascension / 90)) * 90;
  const ascensionHours = (ascension + quadrant) / 15;

  const sinDeclination = 0.39782 * sin(trueLongitude);
  const cosDeclination = Math.cos(Math.asin(sinDeclination));
  const cosHourAngle = (cos(ZENITH) - sinDeclination * sin(latitude)) / (cosDeclination * cos(latitude));
  if (Math.abs(cosHourAngle) > 1) return null;
  const hourAngle = degrees(Math.acos(cosHourAngle));
  const hours = (isSunrise ? 360 - hourAngle : hourAngle) / 15;

  const universalHours = wrap(hours + ascensionHours - 0.06571 * time - 6.622 - longitudeHours, 24);
  return Math.round(wrap(universalHours * 60 - day.getTimezoneOffset(), 24 * 60));
}

export function getSolarMinutes(day: Date = new Date(), coords: Coords = guessCoords()): SunTimes {
  const sunrise = calcUsnoMinutes(day, coords, true);
  const sunset = calcUsnoMinutes(day, coords, false);
  return sunrise === null || sunset === null ? USUAL_SUN_TIMES : { sunrise, sunset };
}
