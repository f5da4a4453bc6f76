// How a call to the server is described. The files in endpoints/ say what each one does; what all have in common happens
// here.
import * as v from 'valibot';
import type { Backend } from './Backend.ts';
import { isModestJson } from './limits/isModestJson.ts';
import type { RateLimit } from './limits/RateLimiter.ts';
import { countMore, readBody } from './limits/readBody.ts';
import { failure, refuse, type Reply, unauthorized } from './reply.ts';

/** The signed-in account, as the token alone names it. */
export interface Account {
  id: string;
  /** Somebody else looks at this account for a while. */
  viewing: boolean;
}

interface Caller {
  /** The bearer token, if the call carries one. */
  token: string | null;
  /** For people to read. Limits count by the network. */
  address: string;
  network: string;
  userAgent: string;
  /** Of the device, as it says. */
  timezone: string;
}

/**
 * "none" takes calls without a token and ignores one that comes along. "owner" is for calls that change how an account
 * is reached: whoever only looks at it may not make them.
 */
type Access = 'none' | 'account' | 'owner';

export interface Call<Body = unknown, A extends Access = 'account'> {
  body: Body;
  account: A extends 'none' ? null : Account;
  caller: Caller;
  backend: Backend;
  /** The time of the call, in epoch milliseconds. */
  now: number;
}

interface Description<S extends v.GenericSchema, A extends Access> {
  /** Below /api/, for example "v3/config/app". */
  path: string;
  access: A;
  body: S;
  /** For each account, or for each network where the call needs no account. */
  limit?: RateLimit;
  /** Bytes of the largest body. Unless given, 1 MB, or 10 kB where the call needs no account. */
  largestBody?: number;
  /** What it brings stays here, so it can be refused where too much has come. Those with which people sign in must always get through. */
  isKept?: boolean;
}

interface Immediate<S extends v.GenericSchema, A extends Access> extends Description<S, A> {
  /** Runs in one transaction. A refusal keeps what was written before it; a throw undoes everything. */
  handle(call: Call<v.InferOutput<S>, A>): Reply;
}

interface Stepwise<S extends v.GenericSchema, A extends Access> extends Description<S, A> {
  /** For what may take long. Wherever it yields, what it has written may stay, and others may be answered. */
  handleInSteps(call: Call<v.InferOutput<S>, A>): Generator<void, Reply>;
}

interface Waiting<S extends v.GenericSchema, A extends Access> extends Description<S, A> {
  /** For a call that must wait for somebody: it opens its transactions itself. */
  handleWaiting(call: Call<v.InferOutput<S>, A>): Promise<Reply>;
}

/** What has come of a call by the end of a turn. */
interface Outcome {
  /** The promise of a call that waits stands within: what it waits for is nobody else's time. */
  reply: Reply | Promise<Reply>;
}
type Stage = Outcome | { rest: () => Stage };

export interface Endpoint {
  path: string;
  answer: (request: Request, caller: Caller, backend: Backend) => Promise<Reply>;
}

/** Bytes. */
const STRANGERS_BODY = 10_000;
const BODY = 1_000_000;

/** Milliseconds after which a call with more steps lets others go first. */
const LONGEST_STRETCH = 20;

/** A pattern may take minutes for a text that is known to be too long. */
const STOP_AT_FIRST_FAULT = { abortPipeEarly: true };

/** null where none is needed, undefined where it is missing. */
function findAccount(
  access: Access,
  { token }: Caller,
  { tokens, world }: Backend,
): Account | null | undefined {
  if (access === 'none') return null;
  const owner = token === null ? null : tokens.find(token);
  return owner && owner.expiresAt > world.clock() ? { id: owner.account, viewing: owner.viewing } : undefined;
}

const tooLarge = () => failure(413, '内容过大');

function parseJson(content: Buffer): unknown {
  try {
    return JSON.parse(content.toString());
  } catch {
    return undefined;
  }
}

/** Some bodies name the signed-in account too. It decides nothing, but another one's id is no honest call. */
function namesAnother(body: unknown, account: Account): boolean {
  if (typeof body !== 'object' || body === null) return false;
  const { uid, userid } = body as { uid?: unknown; userid?: unknown };
  return [uid, userid].some((named) => named !== undefined && named !== account.id);
}

export function endpoint<S extends v.GenericSchema, A extends Access>(
  definition: Immediate<S, A> | Stepwise<S, A> | Waiting<S, A>,
): Endpoint {
  const { path, access, limit, isKept = false } = definition;
  const { largestBody = access === 'none' ? STRANGERS_BODY : BODY } = definition;

  function respond(content: Buffer, caller: Caller, backend: Backend): Stage {
    const started = backend.world.clock();
    if (!isModestJson(content)) return { reply: tooLarge() };
    // The body may have taken minutes, and the account may be gone.
    const account = findAccount(access, caller, backend);
    if (account === undefined) return { reply: unauthorized() };

    const rawBody = parseJson(content);
    if (account && namesAnother(rawBody, account)) return { reply: refuse('账号已切换，请重试') };
    if (access === 'owner' && account?.viewing) return { reply: refuse('查看他人账号时不能更改账号') };
    const { success, output: body } = v.safeParse(definition.body, rawBody, STOP_AT_FIRST_FAULT);
    if (!success) return { reply: failure(400, '请求内容有误') };

    const now = backend.world.clock();
    const call = { body, account, caller, backend, now } as Call<v.InferOutput<S>, A>;
    if ('handleWaiting' in definition) return { reply: definition.handleWaiting(call) };
    if ('handleInSteps' in definition) return goOn(definition.handleInSteps(call), caller, backend, started);
    return { reply: backend.transaction(() => definition.handle(call)) };
  }

  /** `since`: when the turn began, if not now. Reading a large body takes long too. */
  function goOn(steps: Generator<void, Reply>, caller: Caller, backend: Backend, since?: number): Stage {
    if (findAccount(access, caller, backend) === undefined) return { reply: unauthorized() };
    const { clock } = backend.world;
    const started = since ?? clock();
    return backend.transaction(() => {
      while (clock() - started < LONGEST_STRETCH) {
        const { done, value } = steps.next();
        if (done) return { reply: value };
      }
      return { rest: () => goOn(steps, caller, backend) };
    });
  }

  return {
    path,
    async answer(request, caller, backend) {
      const { limiter, turns, world } = backend;
      // Strangers are turned away before they can send anything large.
      const account = findAccount(access, caller, backend);
      if (account === undefined) return unauthorized();
      const key = `${path} ${account?.id ?? caller.network}`;
      if (limit && !limiter.allows(key, limit, world.clock())) return failure(429, '操作太频繁，请稍后再试');

      const sender = { account: account?.id ?? null, network: caller.network };
      const work = async (content: Buffer) => {
        let grown = 0;
        const takeTurn = (part: () => Stage) =>
          turns.take(sender, () => {
            const before = backend.size;
            const stage = part();
            grown += backend.size - before;
            return stage;
          });
        let stage = await takeTurn(() => respond(content, caller, backend));
        while ('rest' in stage) stage = await takeTurn(stage.rest);
        countMore(backend, sender, grown - content.length);
        return stage;
      };
      const answer = await readBody(backend, request, largestBody, sender, work, isKept ? 'texts' : null);
      if (answer === 'noRoom') return failure(503, '服务器繁忙，请稍后再试');
      return answer === 'tooLarge' ? tooLarge() : answer.reply;
    },
  };
}
