// Reads query text, such as "status == nil OR (time >= $0 AND task.tag._id IN $1)".
import { RecentCache } from '#platform/objectdb/sets/RecentCache.ts';

const OPERATORS = [
  '==',
  '!=',
  '<',
  '<=',
  '>',
  '>=',
  'IN',
  'CONTAINS',
  'CONTAINS[C]',
  'BEGINSWITH',
  'BEGINSWITH[C]',
] as const;
export type Operator = (typeof OPERATORS)[number];

export type Literal = null | boolean | number | string;

export type Query =
  | { readonly type: 'and' | 'or'; readonly left: Query; readonly right: Query }
  | { readonly type: 'never' }
  | Comparison;

export interface Comparison {
  readonly type: 'comparison';
  readonly path: readonly string[];
  readonly operator: Operator;
  readonly value: { readonly argument: number } | { readonly literal: Literal };
}

/** Texts may hold the present time or another value, so not every one is worth keeping. */
const MOST_KEPT_QUERIES = 256;
const parsed = new RecentCache<Query>(MOST_KEPT_QUERIES);

export const parseQuery = (text: string): Query => parsed.get(text, () => new QueryParser(text).parse());

const TOKEN =
  /\s*(\$\d+|-?\d+(?:\.\d+)?|"(?:[^"\\]|\\.)*"|'(?:[^'\\]|\\.)*'|==|!=|<=|>=|=|<|>|\|\||&&|\(|\)|[A-Za-z_@][\w.@]*(?:\[c\])?)/iy;

class QueryParser {
  readonly #text: string;
  readonly #tokens: readonly string[];
  #next = 0;

  constructor(text: string) {
    this.#text = text;
    this.#tokens = this.#tokenize(text.trimEnd());
  }

  parse(): Query {
    const query = this.#either();
    return this.#next === this.#tokens.length ? query : this.#refuse();
  }

  #tokenize(text: string): string[] {
    const tokens: string[] = [];
    TOKEN.lastIndex = 0;
    while (TOKEN.lastIndex < text.length) {
      const start = TOKEN.lastIndex;
      const token = TOKEN.exec(text)?.[1];
      if (token === undefined)
        throw new SyntaxError(`query: unexpected "${text.slice(start).trim()}" in: ${text}`);
      tokens.push(token);
    }
    return tokens;
  }

  /** What follows stands on the right, so that a record that fails at the first part costs one call. */
  #either(): Query {
    const left = this.#both();
    return this.#accept('OR', '||') ? { type: 'or', left, right: this.#either() } : left;
  }

  #both(): Query {
    const left = this.#single();
    return this.#accept('AND', '&&') ? { type: 'and', left, right: this.#both() } : left;
  }

  #single(): Query {
    if (this.#accept('FALSEPREDICATE')) return { type: 'never' };
    if (!this.#accept('(')) return this.#comparison();
    const query = this.#either();
    return this.#accept(')') ? query : this.#refuse();
  }

  #comparison(): Comparison {
    const path = this.#take((token) => (/^[a-z_]/i.test(token) ? token.split('.') : undefined));
    const operator = this.#take(toOperator);
    return { type: 'comparison', path, operator, value: this.#take(toValue) };
  }

  #accept(...tokens: string[]): boolean {
    const isNext = tokens.includes(this.#tokens[this.#next]?.toUpperCase() ?? '');
    if (isNext) this.#next++;
    return isNext;
  }

  #take<Result>(read: (token: string) => Result | undefined): Result {
    const token = this.#tokens[this.#next];
    const result = token === undefined ? undefined : read(token);
    if (result === undefined) return this.#refuse();
    this.#next++;
    return result;
  }

  #refuse(): never {
    throw new SyntaxError(`query: unexpected "${this.#tokens[this.#next] ?? 'end'}" in: ${this.#text}`);
  }
}

function toOperator(token: string): Operator | undefined {
  const name = token === '=' ? '==' : token.toUpperCase();
  return OPERATORS.find((operator) => operator === name);
}

function toValue(token: string): Comparison['value'] | undefined {
  if (token.startsWith('$')) return { argument: Number(token.slice(1)) };
  if (/^["']/.test(token)) return { literal: token.slice(1, -1).replaceAll(/\\(.)/g, '$1') };
  if (/^(?:nil|null)$/i.test(token)) return { literal: null };
  if (/^(?:true|false)$/i.test(token)) return { literal: token.toLowerCase() === 'true' };
  return Number.isNaN(Number(token)) ? undefined : { literal: Number(token) };
}
