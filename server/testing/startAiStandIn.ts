// Stands in for an AI service, in tests and in `npm run dev`: as strict as real ones about what they are sent, and able to be
// slow, to refuse and to talk nonsense. What it writes says that it is made up.
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { text } from 'node:stream/consumers';
import * as v from 'valibot';
import type { AiService } from '../review/connectAiService.ts';

interface Behaviour {
  /** Milliseconds before it answers; `Infinity` for never. */
  delay: number;
  /** Of the answer; any other than 200 is a refusal. */
  status: number;
  /** What the model says instead of a review. */
  says: string | null;
}

export interface AiStandIn {
  service: AiService;
  /** What it was asked, with all its texts. */
  questions: string[];
  /** From now on; what is left out is as usual. */
  behave: (behaviour?: Partial<Behaviour>) => void;
  stop: () => Promise<void>;
}

const KEY = 'stand-in-key';
const MODEL = 'stand-in';
const USUAL: Behaviour = { delay: 0, status: 200, says: null };

const request = v.strictObject({
  model: v.string(),
  messages: v.pipe(
    v.array(
      v.strictObject({ role: v.picklist(['system', 'user']), content: v.pipe(v.string(), v.nonEmpty()) }),
    ),
    v.minLength(1),
  ),
});

const madeUpReview = (number: number) => {
  const review = {
    opening: '这是一篇编造的回顾。',
    body: `没有接入 AI 服务，这些文字出自开发时用的替身，和你的记录无关。这是它写的第 ${number} 篇。`,
    closing: '接入 AI 服务后，这里会有真正的回顾。',
    highlights: ['编造的高光一', '编造的高光二'],
    mood: '编造',
  };
  return `<think>{"opening": "…"}？先想一想。</think>\n\`\`\`json\n${JSON.stringify(review, null, 2)}\n\`\`\``;
};

/** The status of a refusal; null for a request that real services would take. */
function refusalOf(incoming: IncomingMessage, body: string): number | null {
  if (incoming.method !== 'POST' || incoming.url !== '/v1/chat/completions') return 404;
  if (incoming.headers.authorization !== `Bearer ${KEY}`) return 401;
  if (incoming.headers['content-type'] !== 'application/json') return 415;
  try {
    return v.parse(request, JSON.parse(body)).model === MODEL ? null : 404;
  } catch {
    return 400;
  }
}

export async function startAiStandIn(): Promise<AiStandIn> {
  const questions: string[] = [];
  let behaviour = USUAL;
  let reviews = 0;

  const answer = async (incoming: IncomingMessage, outgoing: ServerResponse) => {
    const body = await text(incoming);
    const { delay, status, says } = behaviour;
    const send = (code: number, content: object) =>
      outgoing.writeHead(code, { 'Content-Type': 'application/json' }).end(JSON.stringify(content));
    const refusal = refusalOf(incoming, body) ?? (status === 200 ? null : status);
    if (refusal !== null) return send(refusal, { error: { message: `${KEY} ${body}` } });

    questions.push(body);
    if (delay === Infinity) return undefined;
    await new Promise((resolve) => setTimeout(resolve, delay));
    const content = says ?? madeUpReview((reviews += 1));
    const message = { role: 'assistant', content };
    return send(200, { object: 'chat.completion', choices: [{ index: 0, message, finish_reason: 'stop' }] });
  };

  const http = createServer((incoming, outgoing) => void answer(incoming, outgoing));
  await new Promise<void>((resolve) => http.listen(0, 'localhost', resolve));
  const { port } = http.address() as AddressInfo;
  return {
    service: { url: new URL(`http://localhost:${port}/v1/`), key: KEY, model: MODEL },
    questions,
    behave: (changes = {}) => {
      behaviour = { ...USUAL, ...changes };
    },
    async stop() {
      http.closeAllConnections();
      await new Promise((resolve) => http.close(resolve));
    },
  };
}
