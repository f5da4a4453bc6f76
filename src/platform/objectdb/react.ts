// Former home of the hooks, until the last component imports them by their own files.
import type { Results } from './Results.ts';
import type { AnyModel, Instance } from './schema.ts';
import { useDatabase } from './useDatabase.ts';
import { useResults } from './useResults.ts';

export { useDatabase };

export const useQuery = <M extends AnyModel>(model: M): Results<Instance<M>> =>
  useResults(useDatabase().objects(model).filtered('docStatus<=90 OR docStatus=NULL'));
