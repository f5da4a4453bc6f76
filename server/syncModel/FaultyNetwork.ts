// The way between the devices and the server, which loses, doubles, delays and reorders until it is healed.
import type { Server } from '../createServer.ts';
import type { Chance } from './Chance.ts';
import type { Actor, VirtualWorld } from './VirtualWorld.ts';

type Transport = (address: string, request: RequestInit) => Promise<Response>;

export interface Exchange {
  path: string;
  question: Record<string, unknown>;
  answer: Record<string, unknown>;
}

interface Parts {
  world: VirtualWorld;
  chance: Chance;
  server: Pick<Server, 'handle'>;
  /** Told of each question that the server has answered, whether or not the answer arrives. */
  onExchange: (exchange: Exchange) => void;
}

/** Milliseconds after which a device gives up. */
const PATIENCE = 15_000;

const FATES = { lost: 0.06, late: 0.09, doubled: 0.06, unanswered: 0.07, fine: 0.72 };
type Fate = keyof typeof FATES;

export class FaultyNetwork {
  isHealed = false;
  requests = 0;
  readonly #parts: Parts;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  transport(device: Actor & { isOffline: boolean }): Transport {
    return (address, request) => {
      const { promise, resolve, reject } = Promise.withResolvers<Response>();
      const fail = () => reject(new TypeError('Failed to fetch'));
      this.requests += 1;
      this.#parts.world.after(device.isOffline ? 5 : PATIENCE, fail, device);
      if (!device.isOffline) this.#send(() => this.#ask(address, request), resolve, device);
      return promise;
    };
  }

  #send(ask: () => Promise<Response>, resolve: (answer: Response) => void, device: Actor): void {
    const { world, chance } = this.#parts;
    const fate = this.isHealed ? 'fine' : this.#pickFate();
    if (fate === 'lost') return;
    world.after(this.#delay(fate === 'late' ? 40_000 : 300), async () => {
      const answer = await ask();
      if (fate === 'doubled') world.after(chance.below(20_000), ask);
      if (fate !== 'unanswered') world.after(this.#delay(300), () => resolve(answer), device);
    });
  }

  #pickFate(): Fate {
    let place = this.#parts.chance.next();
    return (Object.keys(FATES) as Fate[]).find((fate) => (place -= FATES[fate]) < 0) ?? 'fine';
  }

  #delay(longest: number): number {
    return 5 + this.#parts.chance.below(this.isHealed ? 20 : longest);
  }

  async #ask(address: string, request: RequestInit): Promise<Response> {
    const { server, onExchange } = this.#parts;
    const response = await server.handle(new Request(address, { ...request, signal: null }));
    const text = await response.text();
    const { statusCode, data } = JSON.parse(text) as { statusCode: string; data: Record<string, unknown> };
    if (statusCode !== '10000') throw new Error(`${address} was answered with ${text}`);
    const question = JSON.parse(request.body as string) as Record<string, unknown>;
    onExchange({ path: new URL(address).pathname, question, answer: data });
    return new Response(text, response);
  }
}
