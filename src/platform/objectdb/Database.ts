export { Database, type Storage, type Entry } from './db.ts';
