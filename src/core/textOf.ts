// Text from outside: what is no text counts as missing.

export const textOf = (value: unknown): string => (typeof value === 'string' ? value : '');
