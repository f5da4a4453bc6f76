// The parts of the compared libraries that the benchmarks use, so that the types hold before those are installed.

declare module 'lokijs' {
  class Loki {
    constructor(name: string, options: { adapter: object });
    addCollection<Item extends object>(name: string, options: object): Loki.Collection<Item>;
    getCollection<Item extends object>(name: string): Loki.Collection<Item>;
    loadDatabase(options: object, done: () => void): void;
    /**
     * Only saving can hand its callback an error, as typed here, so a caller has to look at the
     * argument. The callbacks of loading and closing merely tell that the work has ended.
     */
    saveDatabase(done: (error?: unknown) => void): void;
    close(done: () => void): void;
  }
  // Merges with the class of the same name, so that the one default export carries the constructor
  // as well as the types `Loki.Collection` and `Loki.DynamicView`.
  namespace Loki {
    interface Collection<Item> {
      insert(items: readonly Item[]): void;
      update(item: Item): void;
      find(query: object): Item[];
      addDynamicView(name: string): DynamicView<Item>;
    }
    interface DynamicView<Item> {
      applyFind(query: object): DynamicView<Item>;
      data(): Item[];
    }
  }
  export default Loki;
}

declare module 'lokijs/src/incremental-indexeddb-adapter.js' {
  export default class IncrementalIndexedDBAdapter {}
}

declare module '@sqlite.org/sqlite-wasm' {
  interface Statement {
    bind(values: readonly unknown[]): Statement;
    stepReset(): Statement;
    finalize(): void;
  }
  class Database {
    constructor(path: string);
    exec(sql: string, options?: object): unknown;
    prepare(sql: string): Statement;
    transaction(change: () => void): void;
    close(): void;
  }
  export default function sqlite3InitModule(): Promise<{
    /**
     * `typeof Database` stands for the class itself, not for an instance: callers await both
     * promises and then construct it with a path.
     */
    installOpfsSAHPoolVfs(options: object): Promise<{ OpfsSAHPoolDb: typeof Database }>;
  }>;
}
