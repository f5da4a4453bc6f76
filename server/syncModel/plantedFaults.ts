// Faults that a sync engine may well have. Each is planted into one part from outside; the stories must find all of them.
import { applyPage } from '#sync/download/applyPage.ts';
import { type ModelEntry, type PageData, readPage } from '#sync/download/downloadReplies.ts';
import { findModel, findRecord, recordsOf } from '#sync/records/SyncedRecord.ts';
import type { SyncRun } from '#sync/run/SyncRun.ts';
import type { DownloadParams } from '#sync/download/syncStates.ts';
import type { AnyRecord } from './History.ts';
import type { Fault } from './Story.ts';

type Answer = Awaited<ReturnType<SyncRun['api']['post']>>;

/** Changes what the device makes of an answer. */
const spoilAnswer =
  (spoil: (answer: Answer, question: object, run: SyncRun, path: string) => void): Fault['spoilRun'] =>
  (run) => ({
    ...run,
    api: {
      async post(path, question) {
        const answer = await run.api.post(path, question);
        if (answer.success && run.isCurrent()) spoil(answer, question, run, path);
        return answer;
      },
    },
  });

const entriesOf = ({ single, openlist }: PageData): ModelEntry[] => [
  ...single,
  ...Object.values(openlist).flatMap(({ models }) => models),
];

/** The server never hears of that property. */
function withhold(property: string): Fault['spoilRun'] {
  const spoil = (name: string, value: unknown) => (name === property ? undefined : value);
  const withoutIt = (question: object) => JSON.parse(JSON.stringify(question, spoil)) as object;
  return (run) => ({ ...run, api: { post: (path, question) => run.api.post(path, withoutIt(question)) } });
}

export const plantedFaults: Record<string, Fault> = {
  /** The run asks again and again which database is open. */
  unboundRun: {
    spoilRun: (run, device) => ({
      ...run,
      get database() {
        return device.process?.database ?? run.database;
      },
      isCurrent: () => device.process !== null,
    }),
  },

  /** Whatever was sent counts as uploaded, also when it was changed meanwhile. */
  markAll: {
    spoilRun: spoilAnswer((_, question, { database }, path) => {
      if (!path.endsWith('upload/integrated')) return;
      const { data } = question as { data: { modelName: string; data: AnyRecord[] }[] };
      for (const { modelName, data: sent } of data) {
        for (const record of sent) {
          const present = findRecord(database, findModel(database, modelName)!, record._id as string);
          record.updatedAt = present?.updatedAt?.toISOString();
        }
      }
    }),
  },

  /** Nobody tells the server when which part was changed: the later version wins as a whole. */
  wholeVersions: { spoilRun: withhold('changeTimes') },

  /** Nobody tells the server what a text was made from: the later one wins. */
  laterText: { spoilRun: withhold('madeFrom') },

  /** An edit gets the time of the device, however slow its clock is. */
  plainClock: {
    spoilEdit: (record) => (record.updatedAt = new Date()),
  },

  /** A link is emptied when its target has not arrived. */
  dropLink: {
    spoilRun: spoilAnswer(({ data }, _, { database }, path) => {
      if (!path.endsWith('download/integrated')) return;
      const arrived = new Set<unknown>(recordsOf(database, 'Tag').map(({ _id }) => _id));
      for (const { modelName, changes } of entriesOf(readPage(data).data)) {
        for (const record of changes) {
          if (modelName === 'Tag') arrived.add(record._id);
          else if (!arrived.has(record.tag)) record.tag = null;
        }
      }
    }),
  },

  /** The positions are stored before the records. */
  positionsFirst: {
    spoilRun: (run, device, { chance, network }) => ({
      ...run,
      api: {
        async post(path, question) {
          const answer = await run.api.post(path, question);
          if (!answer.success || !run.isCurrent() || !path.endsWith('download/integrated')) return answer;
          const { data, hasMore } = readPage(structuredClone(answer.data));
          for (const entry of entriesOf(data)) entry.changes = [];
          await applyPage(run, data, question as DownloadParams, hasMore);
          if (network.isHealed || !chance.happens(0.05)) return answer;
          device.restart();
          return new Promise(() => {});
        },
      },
    }),
  },

  /** Every start of the server counts as an ordinary one: nothing was lost. */
  trustedServer: {
    spoilRun: spoilAnswer(({ data }) => {
      const news = data as { since?: string };
      if (news.since) news.since = '9000-01-01T00:00:00.000Z';
    }),
  },

  /** The server sends changes in the order of the devices' clocks. */
  logByUpdatedAt: {
    spoilServer({ backend: { records } }) {
      const { changes } = records;
      const put = records.put.bind(records);
      records.put = (model, record) => {
        changes.nextStamp = () => Date.parse(record.updatedAt as string);
        put(model, record);
      };
    },
  },
};
