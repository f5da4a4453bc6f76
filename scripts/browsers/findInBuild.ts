// What the built files call of the platform. Libraries come without types, so a name counts only where nothing else goes by it.
import { globSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { type ESTree, parseSync, Visitor } from 'vite';
import { platformParts, type Use, whoLacks } from './platformParts.ts';

/** Minified names are shorter than those of the platform that matter here. */
const SHORTEST_GLOBAL = 5;

const globals = new Map(platformParts.filter(({ owner }) => owner === null).map((part) => [part.name, part]));
/**
 * An owner without a global of its own falls back to version 0, which nobody lacks, so its members
 * stay in. Members of an owner that is itself too new drop out.
 */
const isEverywhere = (owner: string | null) =>
  owner !== null && whoLacks(globals.get(owner)?.since ?? { chrome: 0, firefox: 0, safari: 0 }).length === 0;
/**
 * Builtins of the language have null for `isStatic` and pass, since just true is dropped.
 */
const members = platformParts.filter(({ owner, isStatic }) => isEverywhere(owner) && !isStatic);
/**
 * A name that one owner has had long enough is given up for the others too: a bare method name
 * can't tell them apart.
 */
const known = new Set(members.filter(({ since }) => whoLacks(since).length === 0).map(({ name }) => name));
/** By name, what only newer browsers have. */
const younger = new Map(members.filter(({ name }) => !known.has(name)).map((part) => [part.name, part]));

interface Seen {
  calls: Use[];
  /** Names that the files give to something of their own, or read before they call it. */
  others: Set<string>;
}

function readCalls(place: string, code: string): Seen {
  const seen: Seen = { calls: [], others: new Set() };
  // The visitor enters a call before the member expression inside it, so a callee noted here isn't
  // taken for a plain read, which would strike its name from the result.
  const called = new Set<ESTree.Node>();
  const noteGlobal = (node: ESTree.Node | null) => {
    if (node?.type !== 'Identifier' || node.name.length < SHORTEST_GLOBAL || !globals.has(node.name)) return;
    seen.calls.push({ owner: null, name: node.name, isStatic: true, place });
  };
  const noteCall = ({ callee }: ESTree.CallExpression | ESTree.NewExpression) => {
    noteGlobal(callee);
    if (callee.type !== 'MemberExpression' || callee.computed) return;
    called.add(callee);
    const { object, property } = callee;
    const { name } = property as ESTree.IdentifierName;
    // `URL.parse()` is recorded under URL whatever its age, though `URL` alone is too short for
    // `noteGlobal`. On other objects just the younger names count.
    const owner = object.type === 'Identifier' && globals.has(object.name) ? object.name : null;
    if (owner) seen.calls.push({ owner, name, isStatic: true, place });
    else if (younger.has(name))
      seen.calls.push({ owner: younger.get(name)!.owner, name, isStatic: false, place });
  };
  const noteOwn = ({ key, computed }: { key: ESTree.Node; computed: boolean }) => {
    if (!computed && key.type === 'Identifier') seen.others.add(key.name);
  };
  new Visitor({
    CallExpression(node) {
      // `a.b?.()` is skipped, so its callee stays out of `called` and b lands in `others`. In
      // `a?.b()` the call itself isn't optional and counts.
      if (!node.optional) noteCall(node);
    },
    NewExpression: noteCall,
    ClassDeclaration: ({ superClass }) => noteGlobal(superClass),
    ClassExpression: ({ superClass }) => noteGlobal(superClass),
    Property: noteOwn,
    MethodDefinition: noteOwn,
    PropertyDefinition: noteOwn,
    MemberExpression(node) {
      noteGlobal(node.object);
      if (!node.computed && !called.has(node)) seen.others.add((node.property as ESTree.IdentifierName).name);
    },
  }).visit(parseSync(place, code).program);
  return seen;
}

export function findInBuild(folder: string): Use[] {
  const seen = globSync('**/*.js', { cwd: folder }).map((name) =>
    readCalls(name, readFileSync(join(folder, name), 'utf8')),
  );
  // Gathered over all files first, so a name that one file owns rules out that method in the
  // others as well.
  const others = new Set(seen.flatMap((each) => [...each.others]));
  return seen.flatMap(({ calls }) => calls.filter(({ isStatic, name }) => isStatic || !others.has(name)));
}
