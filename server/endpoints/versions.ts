// Tells the app of newer versions, and what is new in each. Both answer before anybody has an account.
import * as v from 'valibot';
import { versionToNumber } from '#core/versions.ts';
import { endpoint } from '../endpoint.ts';
import { success } from '../reply.ts';

const LIMIT = { calls: 60, per: 60_000 };
const shortText = v.pipe(v.string(), v.maxLength(50));

export const checkVersion = endpoint({
  path: 'public/version/check',
  access: 'none',
  limit: LIMIT,
  body: v.object({ platform: shortText, version: shortText, takesPackage: v.optional(v.boolean()) }),
  handle({ body, backend }) {
    const { releaseHistory, packageVersion } = backend.world;
    const { releases, oldestServed } = releaseHistory;
    const asked = versionToNumber(body.version);
    // A phone without a store gets the package that was built here, and that may be older than the server.
    const available = body.takesPackage ? versionToNumber(packageVersion() ?? '') : Infinity;
    const isNewer = (version: string) =>
      versionToNumber(version) > asked && versionToNumber(version) <= available;
    const newest = releases.find(({ version }) => isNewer(version)) ?? null;
    return success({
      forceUpdate: isNewer(oldestServed),
      hasUpdate: newest !== null,
      latestVersion: newest,
      newestVersion: newest,
    });
  },
});

export const getChangeLog = endpoint({
  path: 'public/version/log',
  access: 'none',
  limit: LIMIT,
  body: v.object({ platform: shortText }),
  handle: ({ backend }) => success({ list: backend.world.releaseHistory.releases }),
});
