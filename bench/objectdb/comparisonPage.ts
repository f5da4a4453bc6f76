// The page that measures the databases of a browser.
import { databaseNotices } from '#platform/objectdb/databaseNotices.ts';
import { indexedDbStorage } from '#platform/objectdb/indexedDbStorage.ts';
import { lokiPeer } from './lokiPeer.ts';
import { measurePeers, type Timings } from './measurePeers.ts';
import { objectDatabasePeer } from './objectDatabasePeer.ts';
import { sqliteWasmPeer } from './sqliteWasmPeer.ts';

declare global {
  var measure: () => Promise<Timings>;
}

// Must come before measure() opens a database. Only a failed save is reported, on the console.
databaseNotices.fill({
  saveFailed: console.error,
  saveRecovered() {},
  partlyLost() {},
  storageMayBeCleared() {},
  takenOver() {},
});

// The names become the keys of each timing, and figuresOf looks for its own one among them. The
// SQLite peer is awaited because its worker has to start first.
globalThis.measure = async () =>
  measurePeers({
    Kestova: objectDatabasePeer(() => indexedDbStorage('/bench')),
    'SQLite WASM': await sqliteWasmPeer(),
    LokiJS: lokiPeer(),
  });
