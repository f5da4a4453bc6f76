// The real server, in memory until it is restored from a backup.
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Backend } from '../Backend.ts';
import { createServer, type Server } from '../createServer.ts';
import { FILE } from '../storage/openDatabase.ts';
import type { Chance } from './Chance.ts';
import type { VirtualWorld } from './VirtualWorld.ts';

export class ModelServer implements Server {
  #server: Server;
  #backup: Uint8Array | null = null;
  #folder: string | null = null;
  readonly #start: (dataFolder: string) => Server;

  /** `spoil` gets the server after each start. */
  constructor(world: VirtualWorld, chance: Chance, spoil: (server: Server) => void = () => {}) {
    this.#start = (dataFolder) => {
      const server = createServer({
        dataFolder,
        clock: () => world.now,
        random: (count) => chance.bytes(count),
        hasRateLimits: false,
        recordsPerPage: 4,
      });
      spoil(server);
      return server;
    };
    this.#server = this.#start(':memory:');
  }

  get backend(): Backend {
    return this.#server.backend;
  }

  handle(...call: Parameters<Server['handle']>): Promise<Response> {
    return this.#server.handle(...call);
  }

  endWaiting(): void {
    this.#server.endWaiting();
  }

  backUp(): void {
    this.#backup = this.backend.database.serialize();
  }

  /** Everything since the backup is gone. */
  restore(): void {
    this.close();
    this.#folder = mkdtempSync(join(tmpdir(), 'kestova-story-'));
    writeFileSync(join(this.#folder, FILE), this.#backup!);
    this.#server = this.#start(this.#folder);
    // No power cut comes, and waiting for the disk would take most of the time.
    this.backend.database.exec('PRAGMA synchronous = OFF');
  }

  close(): void {
    this.#server.close();
    if (this.#folder) rmSync(this.#folder, { recursive: true });
    this.#folder = null;
  }
}
