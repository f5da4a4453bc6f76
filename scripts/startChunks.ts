// How a build is cut into files. What every start loads is two of them: the libraries, which few versions change, and the app.
// By itself the bundler would cut it along whatever each page on demand shares with it, into hundreds.
import type { Rolldown } from 'vite';

export const startChunks: Rolldown.OutputOptions = {
  codeSplitting: {
    groups: [
      { name: 'libraries', tags: ['$initial'], test: /node_modules/ },
      // But for the page itself and the script that it begins with.
      { name: 'start', tags: ['$initial'], test: (id) => !/(?:\.html|\/main\.tsx?)$/.test(id) },
    ],
  },
};
