// The first picture has the colour of the last theme, so that a dark one doesn't begin with a white flash. Runs before anything
// is drawn, long before the app knows the theme.
const lastBackground = localStorage.getItem('LAST_BACKGROUND');
if (lastBackground) {
  document.documentElement.style.setProperty('--first-color', lastBackground);
  // Before the picture is there, and after it while the database opens. It goes once the theme is known: see `followTheme`.
  document.documentElement.style.background = lastBackground;
  document.querySelector('meta[name="theme-color"]').content = lastBackground;
}
