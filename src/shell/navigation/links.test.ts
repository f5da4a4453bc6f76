/*
 * Holds the reading of links to two tables of cases. The first checks how an address is split into
 * path, names and query; the second checks which page comes out of it, which builds on that split
 * after a known prefix is cut off. Both functions depend on their argument and the settings alone,
 * so the cases need no setup and no order. The second table holds only while the prefixes in the
 * settings match the addresses written here.
 */
import { expect, test } from 'vitest';
import { findLinkTarget, getDpResultFromPath } from './links.ts';

// Runs of slashes shrink to one, which leaves the scheme as a segment. Of a repeated key the last
// value stays, and what follows a second "?" is dropped, so b is missing. The path keeps its
// encoding while names are decoded; "%E4%B8" is an incomplete character and stays as written.
test.each([
  [
    'morvelta:///dp//joinOpenList?inviteId=42&x=1',
    'morvelta:/dp/joinOpenList/',
    ['morvelta:', 'dp', 'joinOpenList'],
    { inviteId: '42', x: '1' },
  ],
  ['/weblogin?a=1&a=2?b=3', 'weblogin/', ['weblogin'], { a: '2' }],
  ['a/%E4%B8%AD/%E4%B8', 'a/%E4%B8%AD/%E4%B8/', ['a', '中', '%E4%B8'], {}],
])('the parts of %s', (url, path, names, query) => {
  const parts = getDpResultFromPath(url);
  expect(parts.path).toBe(path);
  expect(parts.routes.map(({ name }) => name)).toEqual(names);
  expect(parts.query).toEqual(query);
});

// A target needs a known prefix and exactly two segments. "soon" fails as it isn't all digits,
// LoginPage has no second segment, and the last address has a foreign prefix. The time stays a
// string.
test.each([
  ['morvelta://HomeTab/Week', { name: 'Week' }],
  ['http://localhost/HomeTab/Week/?from=mail', { name: 'Week' }],
  [
    'morvelta://NoteCreatePage/1741536000000',
    { name: 'NoteCreatePage', params: { weekStartDate: '1741536000000' } },
  ],
  ['morvelta://NoteCreatePage/soon', null],
  ['morvelta://LoginPage', null],
  ['https://elsewhere.example/HomeTab/Week', null],
])('%s opens %j', (url, target) => {
  expect(findLinkTarget(url)).toEqual(target);
});
