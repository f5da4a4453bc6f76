// Links from and to a browser. The app's own links are addresses below its start page.
import type { Links } from '#platform/device/device.ts';

const WEB_SCHEMES = ['http:', 'https:'];
/** Schemes that every system hands to a program of its own; of any other nobody can tell whether it opens. */
const SYSTEM_SCHEMES = ['mailto:', 'tel:', 'sms:'];

const getScheme = (url: string) => URL.parse(url)?.protocol ?? '';

/** Gives the link that stands in the address bar and clears it there, so that a reload doesn't repeat it. */
function takeLink(): string | null {
  const startPage = new URL(import.meta.env.BASE_URL, location.href).href;
  const { href } = location;
  if (href === startPage) return null;
  history.replaceState(history.state, '', startPage);
  return href;
}

/** Outlasts a reload, until the app follows the link: whoever is new here has to agree to the terms first. */
const WAITING_LINK = 'WAITING_LINK';

export function browserLinks(): Links {
  const initialUrl = takeLink() ?? sessionStorage.getItem(WAITING_LINK);
  if (initialUrl !== null) sessionStorage.setItem(WAITING_LINK, initialUrl);
  return {
    async open(url) {
      const scheme = getScheme(url);
      if (SYSTEM_SCHEMES.includes(scheme)) {
        location.assign(url);
        return;
      }
      if (!WEB_SCHEMES.includes(scheme)) throw new Error(`A browser can't open this address: ${url}`);
      const opened = window.open(url, '_blank');
      if (!opened) throw new Error(`The browser refused to open ${url}`);
      // The other page must not steer this one.
      opened.opener = null;
    },
    getInitialUrl() {
      sessionStorage.removeItem(WAITING_LINK);
      return initialUrl;
    },
    subscribe(listener) {
      const report = () => {
        const url = takeLink();
        if (url !== null) listener(url);
      };
      window.addEventListener('hashchange', report);
      return () => window.removeEventListener('hashchange', report);
    },
  };
}
