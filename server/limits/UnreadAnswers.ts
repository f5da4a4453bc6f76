// What has been answered stays in memory until it is read, and a stranger may ask a thousand times and read nothing. So long answers
// leave piece by piece, and what hasn't left yet counts among what their readers share.
import type { Sender } from './Sender.ts';
import { type MemoryLimits, SharedMemory } from './SharedMemory.ts';
import { Turns } from './Turns.ts';

/** Bytes. Shorter answers don't count: a connection costs no less by itself. */
const PIECE = 32_768;

/** Bytes that a long answer counts for besides its own: the system holds some, and a thousand at once leave others no time. */
const LEAST = 200_000;

const NOTHING = new Uint8Array();

const isShort = ({ headers }: Response): boolean =>
  Number(headers.get('Content-Length') ?? Infinity) <= PIECE;

export class UnreadAnswers {
  readonly #memory: SharedMemory;
  /** For pieces: a thousand readers at once would leave others no time. */
  readonly #turns = new Turns();

  /** The share has room for five pages of a first sync. All together leave enough to a server with 1 GB. */
  constructor(limits: MemoryLimits = { together: 100_000_000, share: 30_000_000 }) {
    this.#memory = new SharedMemory(limits);
  }

  /** Whether another long answer may be worth beginning. */
  hasRoom(reader: Sender): boolean {
    return this.#memory.hasRoom(reader, LEAST);
  }

  /** null when too much waits for this reader already. `noteFault` hears what breaks an answer off: its caller can't be told any more. */
  async send(
    answer: Response,
    reader: Sender,
    noteFault: (error: Error) => void = () => {},
  ): Promise<Response | null> {
    if (!answer.body || isShort(answer)) return answer;
    const source = answer.body.getReader();
    /** What the source has given last, and how much of it has left. */
    let part = NOTHING;
    let sent = 0;
    let isOver = false;
    const end = () => {
      isOver = true;
      part = NOTHING;
      this.#memory.free(load);
      void source.cancel().catch(() => {});
    };
    const load = this.#memory.begin(reader, end);
    this.#memory.add(load, LEAST);

    const readPart = async () => {
      this.#memory.add(load, -part.length);
      part = NOTHING;
      const { value } = await source.read().catch((error: unknown) => {
        end();
        throw error;
      });
      if (isOver || !value) return;
      [part, sent] = [value, 0];
      this.#memory.add(load, value.length);
    };
    await readPart();
    if (isOver) return null;

    const pull = async (controller: ReadableStreamDefaultController<Uint8Array>) => {
      if (sent >= part.length) {
        await readPart().catch((error: Error) => {
          noteFault(error);
          throw error;
        });
      }
      // Once it had to give way, nothing more comes, and its connection ends as all do on which nothing moves.
      if (isOver) return;
      if (part.length === 0) {
        end();
        controller.close();
        return;
      }
      // A copy: a view would keep the whole part in memory.
      controller.enqueue(part.slice(sent, sent + PIECE));
      sent += PIECE;
    };
    const pullInTurn = (controller: ReadableStreamDefaultController<Uint8Array>) =>
      this.#turns.take(reader, () => pull(controller));
    return new Response(new ReadableStream({ pull: pullInTurn, cancel: end }, { highWaterMark: 0 }), answer);
  }
}
