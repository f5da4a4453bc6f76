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
  `
  -- The list that a record is in, and the tag that a task carries.
  ALTER TABLE records ADD COLUMN list TEXT;
  ALTER TABLE records ADD COLUMN tag TEXT;
  CREATE INDEX recordsByTag ON records (tag) WHERE tag IS NOT NULL;

  -- One row for each record and scope that it is or was in. Once it is out of a scope's sight, "farewell" stands in for it.
  CREATE TABLE changes (
    model TEXT NOT NULL,
    id TEXT NOT NULL,
    scope TEXT NOT NULL,
    stamp INTEGER NOT NULL,
    farewell TEXT,
    PRIMARY KEY (model, id, scope)
  ) STRICT, WITHOUT ROWID;
  CREATE INDEX changesInOrder ON changes (scope, model, stamp, id);
  INSERT INTO changes (model, id, scope, stamp) SELECT model, id, owner, 1 FROM records;

  -- One invitation for each member who invites.
  CREATE TABLE invites (
    list TEXT NOT NULL,
    inviter TEXT NOT NULL,
    id TEXT NOT NULL UNIQUE,
    PRIMARY KEY (list, inviter)
  ) STRICT, WITHOUT ROWID;

  -- Failures of the sync that the app reports.
  CREATE TABLE syncReports (
    number INTEGER PRIMARY KEY,
    account TEXT NOT NULL,
    receivedAt INTEGER NOT NULL,
    json TEXT NOT NULL
  ) STRICT;
  `,
  `
  -- Uploaded files.
  CREATE TABLE objects (
    key TEXT PRIMARY KEY,
    account TEXT NOT NULL,
    type TEXT NOT NULL,
    digest TEXT NOT NULL,
    content BLOB NOT NULL
  ) STRICT;
  CREATE INDEX objectsByAccount ON objects (account);
  `,
  `
  -- With row ids: without them, SQLite gives what is longer than a quarter of a page another page to itself.
  CREATE TABLE newRecords (
    model TEXT NOT NULL,
    id TEXT NOT NULL,
    owner TEXT NOT NULL,
    list TEXT,
    tag TEXT,
    json TEXT NOT NULL,
    PRIMARY KEY (model, id)
  ) STRICT;
  INSERT INTO newRecords (model, id, owner, list, tag, json) SELECT model, id, owner, list, tag, json FROM records;
  DROP TABLE records;
  ALTER TABLE newRecords RENAME TO records;
  CREATE INDEX recordsByOwner ON records (owner, model);
  CREATE INDEX recordsByTag ON records (tag) WHERE tag IS NOT NULL;
  `,
  `
  -- Uploaded files in parts of 500,000 bytes, so that none has to be in memory as a whole.
  CREATE TABLE objectParts (
    object TEXT NOT NULL REFERENCES objects (key) ON DELETE CASCADE,
    part INTEGER NOT NULL,
    content BLOB NOT NULL,
    PRIMARY KEY (object, part)
  ) STRICT;
  WITH RECURSIVE parts (object, part, size) AS (
    SELECT key, 0, length(content) FROM objects WHERE length(content) > 0
    UNION ALL SELECT object, part + 1, size FROM parts WHERE (part + 1) * 500000 < size
  )
  INSERT INTO objectParts (object, part, content)
  SELECT object, part, substr(content, part * 500000 + 1, 500000) FROM parts JOIN objects ON key = object;
  ALTER TABLE objects DROP COLUMN content;
  `,
  `
  -- The review from before the last one, for each journal that has had several.
  CREATE TABLE earlierReviews (
    note TEXT PRIMARY KEY,
    account TEXT NOT NULL,
    json TEXT NOT NULL
  ) STRICT;
  CREATE INDEX earlierReviewsByAccount ON earlierReviews (account);
  `,
  `
  -- The conversation below each piece of feedback. Without an author, the service wrote it.
  CREATE TABLE feedbackReplies (
    number INTEGER PRIMARY KEY,
    feedback TEXT NOT NULL,
    account TEXT NOT NULL,
    author TEXT,
    createdAt INTEGER NOT NULL,
    content TEXT NOT NULL
  ) STRICT;
  CREATE INDEX repliesByFeedback ON feedbackReplies (feedback);

  -- What programs beside the server have for accounts, until their next sync.
  CREATE TABLE deliveries (
    number INTEGER PRIMARY KEY,
    account TEXT NOT NULL,
    json TEXT NOT NULL
  ) STRICT;
  CREATE INDEX deliveriesByAccount ON deliveries (account);
  `,
  `
  -- What the AI service was asked within the last day.
  CREATE TABLE aiQuestions (
    number INTEGER PRIMARY KEY,
    account TEXT NOT NULL,
    askedAt INTEGER NOT NULL
  ) STRICT;

  ALTER TABLE objects ADD COLUMN size INTEGER NOT NULL DEFAULT 0;
  UPDATE objects SET size = (SELECT coalesce(sum(length(content)), 0) FROM objectParts WHERE object = key);
  DROP INDEX objectsByAccount;
  CREATE INDEX objectsByAccount ON objects (account, size);

  -- A renewed token belongs to the session of the one before it, which goes by the digest of its first one.
  ALTER TABLE tokens ADD COLUMN session BLOB NOT NULL DEFAULT x'';
  UPDATE tokens SET session = digest;
  CREATE INDEX tokensBySession ON tokens (session);
  `,
  `
  -- With the stamp that the log of changes had reached by then.
  CREATE TABLE starts (
    number INTEGER PRIMARY KEY,
    id TEXT NOT NULL UNIQUE,
    stamp INTEGER NOT NULL
  ) STRICT;

  -- By it the server knows again what it has said itself, also after a backup was restored.
  CREATE TABLE sealKey (key BLOB NOT NULL) STRICT;
  INSERT INTO sealKey VALUES (randomblob(32));
  `,
  `
  -- Pictures that no record names go after a while. "unnamedDays": on how many the server has looked and found none, last on "countedOn".
  -- "wasNamed": the record is no longer on its way. What was removed keeps its row, or devices would bring back their copies.
  ALTER TABLE objects ADD COLUMN wasNamed INTEGER NOT NULL DEFAULT 0;
  ALTER TABLE objects ADD COLUMN unnamedDays INTEGER NOT NULL DEFAULT 0;
  ALTER TABLE objects ADD COLUMN countedOn INTEGER NOT NULL DEFAULT 0;
  ALTER TABLE objects ADD COLUMN isRemoved INTEGER NOT NULL DEFAULT 0;
  `,
  `
  -- A token says itself whose it is, so one of a session that has ended must be known as such.
  CREATE TABLE endedSessions (session BLOB PRIMARY KEY) STRICT, WITHOUT ROWID;

  ALTER TABLE identities ADD COLUMN boundAt INTEGER NOT NULL DEFAULT 0;

  -- What marked the data folder from then on, and when the server started, if it went on from a backup.
  ALTER TABLE starts ADD COLUMN mark TEXT;
  ALTER TABLE starts ADD COLUMN restoredAt INTEGER;
  `,
  `
  -- From where each account is used, the last ones.
  CREATE TABLE networks (
    account TEXT NOT NULL,
    network TEXT NOT NULL,
    usedAt INTEGER NOT NULL,
    PRIMARY KEY (account, network)
  ) STRICT, WITHOUT ROWID;
  `,
];
