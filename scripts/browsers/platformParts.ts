// What there is of the language and of what a page may call, and since when, by the public data.
import data from '@mdn/browser-compat-data' with { type: 'json' };
import type { CompatStatement, Identifier } from '@mdn/browser-compat-data/types';
import { oldestBrowsers } from '../../src/platform/olderBrowser/oldestBrowsers.ts';

export type Browser = keyof typeof oldestBrowsers;
export const browsers = Object.keys(oldestBrowsers) as Browser[];

/** On a desk the same versions know more. */
const ON_PHONES = { chrome: 'chrome_android', firefox: 'firefox_android', safari: 'safari_ios' } as const;

/** The first version of each browser that has it. */
export type Since = Readonly<Record<Browser, number>>;

export interface PlatformPart {
  /** "PointerEvent"; a global has none. */
  owner: string | null;
  name: string;
  /** "URL.parse", or what each object of the owner has. Of the language the data doesn't say it: null. */
  isStatic: boolean | null;
  since: Since;
}

export function sinceWhen({ support }: CompatStatement): Since {
  const first = (browser: Browser) =>
    [support[ON_PHONES[browser]] ?? []]
      .flat()
      .filter(({ flags, prefix, alternative_name: otherName }) => !flags && !prefix && !otherName)
      .map(({ version_added: version }) => Number.parseFloat(String(version).replace('≤', '')) || Infinity);
  const [chrome, firefox, safari] = browsers.map((browser) => Math.min(...first(browser), Infinity));
  return { chrome: chrome!, firefox: firefox!, safari: safari! };
}

export const whoLacks = (since: Since): Browser[] =>
  browsers.filter((browser) => since[browser] > oldestBrowsers[browser]);

function partsOf(owner: string, { __compat, ...members }: Identifier, isLanguage: boolean): PlatformPart[] {
  // The language knew iterators long before they had a constructor, and that is the global.
  const own = owner === 'Iterator' ? members[owner]?.__compat : __compat;
  const global = own && { owner: null, name: owner, isStatic: true, since: sinceWhen(own) };
  const others = Object.entries(members).flatMap(([key, { __compat: compat }]) => {
    if (!compat || key === owner || key.endsWith('_event')) return [];
    const [name, mark] = key.split('_static') as [string, string?];
    const since = sinceWhen(compat);
    if (owner === 'Window') return { owner: null, name, isStatic: true, since };
    return { owner, name, isStatic: isLanguage ? null : mark !== undefined, since };
  });
  return global ? [global, ...others] : others;
}

/** What scripts set of an element's style. In style sheets the build adds older names, here nobody does. */
export const styleParts: readonly PlatformPart[] = Object.entries(
  data.css.properties as Record<string, Identifier>,
).flatMap(([name, { __compat }]) => {
  if (!__compat) return [];
  const property = name.replace(/-(.)/g, (_, letter: string) => letter.toUpperCase());
  return [{ owner: 'CSSStyleProperties', name: property, isStatic: false, since: sinceWhen(__compat) }];
});

export const platformParts: readonly PlatformPart[] = [data.api, data.javascript.builtins!].flatMap((group) =>
  Object.entries(group as Record<string, Identifier>).flatMap(([owner, members]) =>
    partsOf(owner, members, group !== data.api),
  ),
);

/** Somewhere the app calls or reads such a part. */
export interface Use extends Pick<PlatformPart, 'owner' | 'name'> {
  isStatic: boolean;
  place: string;
}
