// Gives the components below it the open database.
import { createContext } from 'react';
import type { Database } from './Database.ts';

export const DatabaseContext = createContext<Database | null>(null);

export const DatabaseProvider = DatabaseContext.Provider;
