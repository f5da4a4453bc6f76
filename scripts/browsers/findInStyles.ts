// What the built styles use that one of the oldest browsers doesn't know: a rule, a property, a value, a function or a selector.
import { globSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import data from '@mdn/browser-compat-data' with { type: 'json' };
import type { Identifier } from '@mdn/browser-compat-data/types';
import { sinceWhen, whoLacks } from './platformParts.ts';

const { properties, selectors, types, 'at-rules': rules } = data.css as Record<string, Identifier>;

/**
 * A name without an entry in the data, such as a custom property, counts as not young.
 */
const isYoung = (part: Identifier | undefined) =>
  part?.__compat !== undefined && whoLacks(sinceWhen(part.__compat)).length > 0;

/**
 * Goes down the nested groups, where `__compat` is a record about the group and not a part of it.
 */
function youngFunctions(group: Identifier): string[] {
  return Object.entries(group).flatMap(([name, part]) =>
    name === '__compat'
      ? []
      : [
          ...(isYoung(part as Identifier) ? [name.replace(/-function$/, '')] : []),
          ...youngFunctions(part as Identifier),
        ],
  );
}
const functions = new Set(youngFunctions(types!));
const colors = types!.color as Record<string, Identifier>;

function findInStyle(css: string): string[] {
  // Blanked first, or a `;` and `:` inside an address or a string would read as a declaration.
  const text = css.replace(/url\([^)]*\)|"[^"]*"/g, '""');
  // Expects minified text, without spaces around names. The closing `;` is only looked at, not
  // consumed, because the next declaration has to start with it.
  const inDeclarations = [...text.matchAll(/[{;]([a-z-]+):([^;{}]*)(?=[;}])/g)].flatMap(
    ([, name = '', value = '']) => {
      const property = properties![name];
      // The build adds the older name where there is one.
      if (isYoung(property)) return text.includes(`-webkit-${name}:`) ? [] : [name];
      // `red` has no bracket and is looked up as a keyword of the property, `rgb(` leaves `inside`
      // empty and is looked up as a function, and `rgb(from ` asks for the relative syntax first.
      return (value.match(/[a-z][\w-]*(?:\((?:from )?)?/g) ?? []).flatMap((word) => {
        const [own = '', inside] = word.split('(');
        if (inside === undefined) return isYoung(property?.[own]) ? [`${name}: ${own}`] : [];
        if (inside && isYoung(colors[own]?.relative_syntax)) return [`${own}(from)`];
        return functions.has(own) ? [`${own}()`] : [];
      });
    },
  );
  // A `{` must follow before any `;` or `}`: `a:hover{` gives `:hover`, while the value in
  // `color:red;` gives nothing.
  const inSelectors = [...text.matchAll(/::?([a-z-]+)(?=[^;{}]*\{)/g)].flatMap(([whole, name = '']) =>
    isYoung(selectors![name]) ? [whole] : [],
  );
  const inRules = [...text.matchAll(/@([a-z-]+)/g)].flatMap(([whole, name = '']) =>
    isYoung(rules![name]) ? [whole] : [],
  );
  return [...inDeclarations, ...inSelectors, ...inRules];
}

export const findInStyles = (folder: string): { name: string; place: string }[] =>
  globSync('**/*.css', { cwd: folder }).flatMap((place) =>
    findInStyle(readFileSync(join(folder, place), 'utf8')).map((name) => ({ name, place })),
  );
