// Everybody and everything that takes part in one simulated story.
import type { SyncRun } from '#sync/run/SyncRun.ts';
import type { Server } from '../createServer.ts';
import type { Chance } from './Chance.ts';
import type { FaultyNetwork } from './FaultyNetwork.ts';
import type { History } from './History.ts';
import type { ModelAccount, ModelDevice } from './ModelDevice.ts';
import type { ModelServer } from './ModelServer.ts';
import type { VirtualWorld } from './VirtualWorld.ts';

export interface Story {
  world: VirtualWorld;
  chance: Chance;
  server: ModelServer;
  network: FaultyNetwork;
  history: History;
  accounts: readonly ModelAccount[];
  devices: readonly ModelDevice[];
}

/** A fault planted into one part from outside, to prove that the stories would show it. */
export interface Fault {
  spoilRun?: (run: SyncRun, device: ModelDevice, story: Story) => SyncRun;
  /** Called after each change that a user makes to a task. */
  spoilEdit?: (record: { updatedAt: Date | null }) => void;
  spoilServer?: (server: Server) => void;
}
