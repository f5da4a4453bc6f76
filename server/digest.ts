// What the server keeps of a secret: enough to know it again, and nothing that opens a door.
import { createHash } from 'node:crypto';

export const digest = (secret: string): Buffer => createHash('sha256').update(secret).digest();
