// The first picture has the colour of the last theme, so that a dark one doesn't begin with a white flash. Runs before anything
// is drawn, long before the app knows the theme.
const lastBackground = localStorage.getItem('LAST_BACKGROUND');
if (lastBackground) {
  document.documentElement.style.setProperty('--first-color', lastBackground);
  // Until the picture is there. It goes with it: see `hideSplash`.
  document.documentElement.style.background = lastBackground;
  document.querySelector('meta[name="theme-color"]').content = lastBackground;
}
