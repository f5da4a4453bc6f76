// Links of the tests: none arrives, and those that the app opens lead nowhere.
import type { Links } from './Links.ts';

export const memoryLinks = (): Links => ({
  canOpen: async () => true,
  open: async () => {},
  getInitialUrl: () => null,
  subscribe: () => () => {},
});
