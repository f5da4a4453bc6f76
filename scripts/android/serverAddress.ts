// Where phones reach the server: the package carries its address.
import { networkInterfaces } from 'node:os';
import { StartError } from '../../server/StartError.ts';

/** An origin. Without the setting it is this machine in its local network, which is enough for trying the app out. */
export function findServerAddress(environment: NodeJS.ProcessEnv, port: number): string {
  const { KESTOVA_SERVER: chosen } = environment;
  if (chosen) {
    const url = URL.parse(chosen);
    if (!url || !/^https?:$/.test(url.protocol) || url.pathname !== '/') {
      throw new StartError(
        `KESTOVA_SERVER must be an address such as https://planner.example; it is "${chosen}".`,
      );
    }
    return url.origin;
  }
  const own = Object.values(networkInterfaces())
    .flatMap((addresses) => addresses ?? [])
    .find(({ family, internal }) => family === 'IPv4' && !internal);
  if (!own) throw new StartError('Name the address under which phones reach the server in KESTOVA_SERVER.');
  const address = `http://${own.address}:${port}`;
  console.log(
    `The package is for trying out: it looks for the server at ${address}, without encryption. KESTOVA_SERVER names another one.`,
  );
  return address;
}
