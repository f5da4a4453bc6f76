export { Results, type Changes } from './db.ts';
