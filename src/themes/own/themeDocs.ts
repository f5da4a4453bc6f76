// Writing and finding the user's own themes. The caller of all but the second opens the write transaction.
import {
  type Changes,
  createModel,
  deleteModel,
  type NewRecord,
  queryModel,
  updateModel,
} from '#core/records/recordLayer.ts';
import { Theme } from '#core/schema/Theme.ts';
import type { RecordOwner } from '#core/shared/SharedCommon.ts';

type NewTheme = Omit<NewRecord<typeof Theme>, 'type'> & { type?: string };

/** Takes over a deleted one that has the same id. */
export const createThemeDoc = (fields: NewTheme, owner?: RecordOwner): Theme =>
  createModel(Theme, { type: 'custom', ...fields }, owner);

export const queryThemeDocFromId = (idHex: string, owner?: RecordOwner): Theme | null =>
  queryModel(Theme, idHex, owner);

/** null: there is none any more, and nothing was written. */
export function updateThemeFromId(idHex: string, fields: Changes<Theme>, owner?: RecordOwner): Theme | null {
  const theme = queryThemeDocFromId(idHex, owner);
  return theme && updateModel(theme, fields);
}

export const deleteThemeDoc = (theme: Theme): void => deleteModel(theme);
