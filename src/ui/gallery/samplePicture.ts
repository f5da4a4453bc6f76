// Pictures to show: a sky by day or by night, upright or lying. No two are alike.

export function samplePicture(index: number): string {
  const hue = index * 47;
  const size = index % 2 === 0 ? 'width="900" height="1200"' : 'width="1200" height="800"';
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" ${size}>
    <linearGradient id="sky" x2="0" y2="1">
      <stop stop-color="hsl(${hue} 45% 35%)"/><stop offset="1" stop-color="hsl(${hue + 40} 80% 75%)"/>
    </linearGradient>
    <rect width="100%" height="100%" fill="url(#sky)"/>
    <circle cx="60%" cy="40%" r="9%" fill="hsl(${hue + 50} 90% 88%)"/>
  </svg>`;
  return `data:image/svg+xml,${encodeURIComponent(svg)}`;
}
