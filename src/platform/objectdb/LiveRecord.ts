export { Rec as LiveRecord } from './db.ts';
