// All records of a class that are not deleted: where every list of the app starts.
import { PRESENT } from '#core/schema/bookkeeping.ts';
import type { Database } from '#platform/objectdb/Database.ts';
import type { Results } from '#platform/objectdb/Results.ts';
import type { AnyModel, Instance } from '#platform/objectdb/schema.ts';

export const activeObjects = <M extends AnyModel>(realm: Database, modelClass: M): Results<Instance<M>> =>
  realm.objects(modelClass).filtered(PRESENT);
