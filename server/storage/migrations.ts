// The tables of the server's database, step by step. A step that has run anywhere never changes: add a new one below.

export const migrations: readonly string[] = [
  `
  CREATE TABLE records (
    model TEXT NOT NULL,
    id TEXT NOT NULL,
    owner TEXT NOT NULL,
    json TEXT NOT NULL,
    PRIMARY KEY (model, id)
  ) STRICT, WITHOUT ROWID;
  CREATE INDEX recordsByOwner ON records (owner, model);

  -- A token itself is never kept, only its SHA-256 digest.
  CREATE TABLE tokens (
    digest BLOB PRIMARY KEY,
    account TEXT NOT NULL,
    expiresAt INTEGER NOT NULL,
    viewing INTEGER NOT NULL
  ) STRICT, WITHOUT ROWID;
  CREATE INDEX tokensByAccount ON tokens (account);

  CREATE TABLE devices (
    account TEXT NOT NULL,
    device TEXT NOT NULL,
    json TEXT NOT NULL,
    seenAt INTEGER NOT NULL,
    PRIMARY KEY (account, device)
  ) STRICT, WITHOUT ROWID;

  CREATE TABLE crashEvents (
    number INTEGER PRIMARY KEY,
    account TEXT NOT NULL,
    receivedAt INTEGER NOT NULL,
    json TEXT NOT NULL
  ) STRICT;
  `,
  `
  -- What people sign in with; an account has at most one of each kind.
  CREATE TABLE identities (
    kind TEXT NOT NULL,
    value TEXT NOT NULL,
    account TEXT NOT NULL,
    PRIMARY KEY (kind, value),
    UNIQUE (account, kind)
  ) STRICT, WITHOUT ROWID;

  CREATE TABLE viewCodes (
    digest BLOB PRIMARY KEY,
    account TEXT NOT NULL,
    expiresAt INTEGER NOT NULL
  ) STRICT, WITHOUT ROWID;
  `,
];
