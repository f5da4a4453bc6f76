// What a link says, and which page of the app it names.
import { decodeOrKeep } from '#core/texts.ts';
import { LINK_PREFIX, SITE_ADDRESS } from '#core/settings.ts';

interface LinkParts {
  /** Without the query; ends in "/". */
  path: string;
  /** The segments of the path. */
  routes: { name: string }[];
  query: Readonly<Record<string, string>>;
}

/** The scheme with its colon is the first segment. */
export function getDpResultFromPath(url: string): LinkParts {
  const [address = '', query = ''] = url.split('?');
  const path = `${address.replace(/\/+/g, '/').replace(/^\//, '').replace(/\/$/, '')}/`;
  const routes = path
    .split('/')
    .filter(Boolean)
    .map((segment) => ({ name: decodeOrKeep(segment) }));
  return { path, routes, query: Object.fromEntries(new URLSearchParams(query)) };
}

/** What the app's own addresses begin with. */
const PREFIXES = [LINK_PREFIX, SITE_ADDRESS];

type LinkTarget = { name: 'Week' } | { name: 'NoteCreatePage'; params: { weekStartDate: string } };

/** null: the link names no page. */
export function findLinkTarget(url: string): LinkTarget | null {
  const prefix = PREFIXES.find((start) => url.startsWith(start));
  if (prefix === undefined) return null;
  const [page, detail, ...more] = getDpResultFromPath(url.slice(prefix.length)).routes.map(
    ({ name }) => name,
  );
  if (detail === undefined || more.length > 0) return null;
  if (page === 'HomeTab' && detail === 'Week') return { name: 'Week' };
  const isTime = page === 'NoteCreatePage' && /^\d+$/.test(detail);
  return isTime ? { name: 'NoteCreatePage', params: { weekStartDate: detail } } : null;
}
