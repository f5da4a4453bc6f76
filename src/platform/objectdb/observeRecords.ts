// Makes records observable for MobX: an observer component that reads one renders again when it changes.
import { _isComputingDerivation as isComputing, createAtom, type IAtom, transaction } from 'mobx';
import { readObserver } from '#platform/objectdb/records/readObserver.ts';

/** Called once at start. */
export function observeRecords(): void {
  readObserver.current = {
    read(observed) {
      if (!isComputing()) return;
      observed.$atom ??= createAtom('record');
      (observed.$atom as IAtom).reportObserved();
    },
    changed(observed) {
      transaction(() => {
        for (const { $atom } of observed) ($atom as IAtom | undefined)?.reportChanged();
      });
    },
  };
}
