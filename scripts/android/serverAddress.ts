// Where phones reach the server: the package carries its address.
import { X509Certificate } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { networkInterfaces } from 'node:os';
import { StartError } from '../../server/StartError.ts';

/**
 * An origin. Without the setting it is the name in the server's certificate, or this machine in its local network, which is
 * enough for trying the app out.
 */
export function findServerAddress(environment: NodeJS.ProcessEnv, port: number): string {
  const { KESTOVA_SERVER: chosen, KESTOVA_CERT: certificate } = environment;
  if (chosen) {
    const url = URL.parse(chosen);
    if (!url || !/^https?:$/.test(url.protocol) || url.pathname !== '/') {
      throw new StartError(
        `KESTOVA_SERVER must be an address such as https://planner.example; it is "${chosen}".`,
      );
    }
    return url.origin;
  }
  if (certificate) {
    const address = `https://${nameIn(certificate)}:${port}`;
    console.log(`The package looks for the server at ${address}. KESTOVA_SERVER names another address.`);
    return new URL(address).origin;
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

/** Phones accept the certificate for the names alone that stand in it. */
function nameIn(certificate: string): string {
  let names = '';
  try {
    names = new X509Certificate(readFileSync(certificate)).subjectAltName ?? '';
  } catch (error) {
    throw new StartError(`The certificate in KESTOVA_CERT cannot be read: ${(error as Error).message}.`);
  }
  const name = /DNS:([^,*]+)(?:,|$)/.exec(names)?.[1];
  if (!name)
    throw new StartError(
      'The certificate in KESTOVA_CERT names no address. Name the one under which phones reach the server in KESTOVA_SERVER.',
    );
  return name;
}
