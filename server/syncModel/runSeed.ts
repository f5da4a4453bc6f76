// One simulated story: phones share lists over a bad network; then everything heals, and they must agree.
import { isDeleted } from '#core/schema/bookkeeping.ts';
import { Logger, LogLevel } from '#core/diagnostics/Logger.ts';
import { idOfOwn } from '#core/records/hashedId.ts';
import type { ObjectId } from '#platform/objectdb/schema.ts';
import { toEntries } from '#platform/objectdb/storage/tables.ts';
import type { WireRecord } from '../storage/RecordStore.ts';
import { callServer } from '../testing/callServer.ts';
import { actRandomly, letIn, type Surroundings } from './actRandomly.ts';
import { Chance } from './Chance.ts';
import { checkDetails, checkServer, checkWords } from './checkRecords.ts';
import { FaultyNetwork } from './FaultyNetwork.ts';
import { heal } from './heal.ts';
import { History } from './History.ts';
import { type ModelAccount, ModelDevice } from './ModelDevice.ts';
import { ModelServer } from './ModelServer.ts';
import type { Fault, Story } from './Story.ts';
import { VirtualWorld } from './VirtualWorld.ts';

const ACCOUNTS = 3;
const DEVICES = 4;
const STEPS = 120;
/** Milliseconds. */
const LONGEST_PAUSE = 4000;
const DAY = 86_400_000;
/** One in so many. */
const STORIES_WITH_LOSS = 3;

/** Throws, with the seed in the message, when the story ends badly. */
export async function runSeed(seed: number, fault: Fault = {}): Promise<void> {
  const world = new VirtualWorld();
  const restoreDate = world.setDate();
  const { level } = Logger;
  Logger.level = LogLevel.NONE;
  const story = begin(new Chance(seed), world, fault);
  try {
    if (seed % STORIES_WITH_LOSS === 0) loseData(story, new Chance(seed));
    await live(story, fault);
    await heal(story);
    const { records } = story.server.backend;
    checkServer(story.history, records);
    const accounts = story.accounts.map(({ userId }) => userId);
    checkDetails(story.history, records, accounts);
    checkWords(story.history, records, accounts);
  } catch (error) {
    throw new Error(`Seed ${seed}: ${error instanceof Error ? error.message : JSON.stringify(error)}`, {
      cause: error,
    });
  } finally {
    story.server.close();
    Logger.level = level;
    restoreDate();
  }
}

function begin(chance: Chance, world: VirtualWorld, { spoilRun, spoilServer }: Fault): Story {
  const server = new ModelServer(world, chance, spoilServer);
  const { accounts, tokens } = server.backend;
  const createAccount = (_: unknown, place: number): ModelAccount => {
    const userId = accounts.create() as ObjectId;
    accounts.bind(userId, { kind: 'test', value: `${place}` }, {});
    return { userId, token: tokens.issue({ account: userId, expiresAt: world.now + DAY, viewing: false }) };
  };
  const history = new History();
  const network = new FaultyNetwork({
    world,
    chance,
    server,
    onExchange: (exchange) => history.observe(exchange, server.backend.records),
  });
  const createDevice = () =>
    new ModelDevice({
      world,
      chance,
      network,
      onOpen: (database) => history.follow(database),
      spoil: (run, device) => spoilRun?.(run, device, story) ?? run,
    });
  const story: Story = {
    world,
    chance,
    server,
    network,
    history,
    accounts: Array.from({ length: ACCOUNTS }, createAccount),
    devices: Array.from({ length: DEVICES }, createDevice),
  };
  return story;
}

/** In the middle of the story the server goes on from a backup that was made before. */
function loseData({ world, server, history, devices, accounts }: Story, chance: Chance): void {
  world.after(chance.below(STEPS * LONGEST_PAUSE * 0.4), () => {
    server.backUp();
    const forget = history.backUp();
    world.after(chance.below(STEPS * LONGEST_PAUSE * 0.3), async () => {
      const storages = devices.flatMap((device) => [...device.storages.values()]);
      const rows = (await Promise.all(storages.map((storage) => storage.load())))
        .flat()
        .flatMap(toEntries)
        .map(([, , row]) => row!);
      const present = Map.groupBy(
        rows.filter(({ docStatus }) => !isDeleted(docStatus as number)),
        ({ _id }) => _id,
      );
      for (const id of outOfReach(server, accounts)) history.leftOut.add(id);
      forget((id) => JSON.stringify(present.get(id) ?? []));
      server.restore();
    });
  });
}

/** What went with its list no device gives back, nor what was just put into somebody's inbox for it. */
function outOfReach({ backend: { records } }: ModelServer, accounts: readonly ModelAccount[]): string[] {
  const isGone = ({ _id, categoryId }: WireRecord) =>
    isDeleted(records.get('TaskCategory', categoryId as string)?.docStatus as number | null | undefined) ||
    accounts.some(({ userId }) => records.get('TaskV1', idOfOwn(_id, userId)));
  const all = ['TaskV1', 'RecurringTaskV1'].flatMap((model) => records.listAll(model));
  return all.filter(isGone).map(({ _id }) => _id);
}

/** Everything that can happen, does. */
async function live(
  { world, chance, server, accounts, devices, history }: Story,
  { spoilEdit }: Fault,
): Promise<void> {
  let marks = 0;
  const surroundings: Surroundings = {
    chance,
    accounts,
    history,
    newMark: () => `v${++marks}`,
    afterEdit: spoilEdit ?? (() => {}),
    ask: async ({ token }, path, question) => (await callServer(server, path, question, token)).data ?? {},
  };
  // Shared lists from the start: most faults need one, and some need two with different members.
  const [owner, ...guests] = accounts as [ModelAccount, ...ModelAccount[]];
  for (const guest of guests) {
    const list = server.backend.lists.create(owner.userId, surroundings.newMark());
    await letIn(surroundings.ask, owner, list, guest);
  }

  for (const device of devices) {
    device.skew = chance.pick([0, 0, -300_000, DAY, -DAY]);
    world.after(0, () => device.signIn(chance.pick(accounts)), device);
  }
  let time = 1;
  for (let step = 0; step < STEPS; step++) {
    time += chance.below(LONGEST_PAUSE);
    const device = chance.pick(devices);
    world.after(time, () => actRandomly(device, surroundings), device);
  }
  await world.play();
}
