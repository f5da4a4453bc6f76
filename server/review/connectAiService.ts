// The language model that writes reviews: any service, local or remote, that speaks the common chat-completions protocol.
import * as v from 'valibot';

export interface AiService {
  /** Without "/chat/completions". */
  url: URL;
  /** Empty where the service wants none. */
  key: string;
  model: string;
}

interface Question {
  instructions: string;
  /** What the answer is to be made of. */
  material: string;
}

/** 'late': it may still have written something. */
export type AiFailure = 'unreachable' | 'usedUp' | 'late' | 'useless';

/** `reason` goes to the log: never a text of the user, nor the key, which some services repeat when they refuse it. */
export type AiAnswer = { text: string } | { failure: AiFailure; reason: string };

/** Ends early, with a failure, when the signal says so. */
export type AskAi = (question: Question, stopped: AbortSignal) => Promise<AiAnswer>;

/** Milliseconds: small machines think for long. */
const TIME_LIMIT = 3 * 60_000;
/** Bytes. */
const LARGEST_ANSWER = 1_000_000;

/** Payment required, and too many requests. */
const USED_UP = [402, 429];

/** Errors of a signal. */
const ENDED_HERE = ['TimeoutError', 'AbortError'];

const completion = v.object({
  choices: v.pipe(v.array(v.object({ message: v.object({ content: v.string() }) })), v.minLength(1)),
});

export function connectAiService({ url, key, model }: AiService, timeLimit = TIME_LIMIT): AskAi {
  const address = new URL(url);
  address.pathname = address.pathname.replace(/\/*$/, '/chat/completions');
  const headers = { 'Content-Type': 'application/json', ...(key && { Authorization: `Bearer ${key}` }) };

  return async ({ instructions, material }, stopped) => {
    const messages = [
      { role: 'system', content: instructions },
      { role: 'user', content: material },
    ];
    try {
      const response = await fetch(address, {
        method: 'POST',
        headers,
        body: JSON.stringify({ model, messages }),
        signal: AbortSignal.any([stopped, AbortSignal.timeout(timeLimit)]),
      });
      if (!response.ok) {
        await response.body?.cancel();
        const failure = USED_UP.includes(response.status) ? 'usedUp' : 'unreachable';
        return { failure, reason: `status ${response.status}` };
      }
      const text = await readText(response);
      return text === null ? { failure: 'useless', reason: 'more than 1 MB' } : readAnswer(text);
    } catch (error) {
      const reason = describe(error as Error);
      return { failure: ENDED_HERE.includes(reason) ? 'late' : 'unreachable', reason };
    }
  };
}

/** null when it is too long. */
async function readText({ body }: Response): Promise<string | null> {
  const chunks: Uint8Array[] = [];
  let size = 0;
  for await (const chunk of body ?? []) {
    size += chunk.length;
    if (size > LARGEST_ANSWER) return null;
    chunks.push(chunk);
  }
  return Buffer.concat(chunks).toString();
}

function readAnswer(text: string): AiAnswer {
  try {
    return { text: v.parse(completion, JSON.parse(text)).choices[0]!.message.content };
  } catch {
    return { failure: 'useless', reason: 'no completion' };
  }
}

const describe = ({ name, cause }: Error): string =>
  (cause as NodeJS.ErrnoException | undefined)?.code ?? name;
