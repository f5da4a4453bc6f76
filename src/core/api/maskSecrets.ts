// A copy of a call's body for the log, in which nobody can read a credential.

const SECRET_FIELD = /token|secret|password|^(wx|sms|email)?code$/i;

export function maskSecrets(value: unknown): unknown {
  const text = JSON.stringify(value, (field, part: unknown) =>
    SECRET_FIELD.test(field) && part !== null && part !== '' ? '***' : part,
  );
  return text === undefined ? undefined : (JSON.parse(text) as unknown);
}
