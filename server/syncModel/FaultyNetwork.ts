// The way between the devices and the server, which loses, doubles, delays and reorders until it is healed.
import type { Server } from '../createServer.ts';
import type { Chance } from './Chance.ts';
import type { VirtualWorld } from './VirtualWorld.ts';

type Transport = (address: string, request: RequestInit) => Promise<Response>;

/** Milliseconds after which a device gives up. */
const PATIENCE = 15_000;

export interface Exchange {
  path: string;
  question: Record<string, unknown>;
  answer: Record<string, unknown>;
}

interface Parts {
  world: VirtualWorld;
  chance: Chance;
  server: Server;
  /** Told of each question that the server has answered, whether or not the answer arrives. */
  onExchange: (exchange: Exchange) => void;
}

export class FaultyNetwork {
  isHealed = false;
  requests = 0;
  readonly #parts: Parts;

  constructor(parts: Parts) {
    this.#parts = parts;
  }

  /** `skew` is the device's, whose code goes on when the answer comes. */
  transport(isOffline: () => boolean, skew: () => number): Transport {
    const { world, chance } = this.#parts;
    return (address, request) =>
      new Promise((resolve, reject) => {
        const fail = (milliseconds: number) =>
          world.after(milliseconds, () => reject(new TypeError('Failed to fetch')), skew());
        this.requests += 1;
        if (isOffline()) return void fail(5);
        fail(PATIENCE);
        const fate = this.isHealed ? 1 : chance.next();
        if (fate < 0.06) return;
        const isLate = fate < 0.15;
        world.after(this.#delay(isLate ? 40_000 : 300), async () => {
          const answer = await this.#ask(address, request);
          const isDoubled = fate > 0.15 && fate < 0.21;
          if (isDoubled) world.after(chance.below(20_000), async () => void (await this.#ask(address, request)));
          const isLost = fate > 0.21 && fate < 0.28;
          if (!isLost) world.after(this.#delay(300), () => resolve(answer), skew());
        });
      });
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
