// One simulated story: phones that share lists over a bad network, then heal, and must agree.
import { device } from '#platform/device/device.ts';
import { createMemoryDevice } from '#platform/device/memoryDevice.ts';
import { Logger, LogLevel } from '#core/diagnostics/Logger.ts';
import type { ObjectId } from '#platform/objectdb/schema.ts';
import { createServer } from '../createServer.ts';
import { callServer } from '../testing/callServer.ts';
import { actRandomly, type Surroundings } from './actRandomly.ts';
import { Chance } from './Chance.ts';
