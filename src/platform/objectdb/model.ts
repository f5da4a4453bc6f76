export { model } from './db.ts';
