// What every page can work with. A page's own store extends it.
import type { Api } from '#core/api/Api.ts';
import type { User } from '#core/schema/User.ts';
import type { Database } from '#platform/objectdb/Database.ts';

export interface PageContext {
  /** Shared by all pages of the same kind. */
  api: Api;
  user: User;
  realm: Database;
}

export class BaseStore implements PageContext {
  readonly api: Api;
  readonly user: User;
  readonly realm: Database;

  constructor({ api, user, realm }: PageContext) {
    this.api = api;
    this.user = user;
    this.realm = realm;
  }
}
