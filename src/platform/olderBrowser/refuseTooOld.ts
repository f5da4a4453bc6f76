// A browser that can't run the app gets a page that names those that can. The oldest that come here are of 2017.
import { oldestBrowsers } from './oldestBrowsers.ts';

const { chrome, firefox, safari } = oldestBrowsers;

// The youngest parts of what the app draws with that nothing could bring: Safari 16.4 and Chrome 111 were the first with both.
const canOpenApp = 'OffscreenCanvas' in window && CSS.supports('color', 'color-mix(in srgb, red, blue)');

if (!canOpenApp) {
  window.stop();
  document.documentElement.innerHTML = `
    <head>
      <meta name="viewport" content="width=device-width" />
      <title>Kestova</title>
    </head>
    <body style="margin: 20vh 32px; font: 16px/1.8 sans-serif">
      <h1 style="font-size: 20px">浏览器版本过旧，无法打开Kestova</h1>
      <p>请更新到以下版本或更高版本后重试：</p>
      <ul>
        <li>iPhone、iPad：iOS ${safari}</li>
        <li>安卓手机：Chrome或“Android System WebView” ${chrome}</li>
        <li>电脑：Chrome ${chrome}、Edge ${chrome}、Firefox ${firefox}或Safari ${safari}</li>
      </ul>
    </body>`;
}
