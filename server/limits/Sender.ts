// Whom the limits count by.

export interface Sender {
  /** null for a stranger. */
  account: string | null;
  /** Where the calls come from, whatever accounts they use. */
  network: string;
}

/** What each sender is counted under: neither a new account nor another address at home makes a new one. */
export const countersOf = ({ account, network }: Sender): string[] =>
  account === null ? [`network ${network}`] : [`network ${network}`, `account ${account}`];

const IPV4 = /\d+(?:\.\d+){3}$/;
/** Groups of 16 bits that a provider gives to one customer, who has all addresses behind them. */
const NETWORK_GROUPS = 4;
const GROUPS = 8;

export function networkOf(address: string): string {
  const [ipv4] = IPV4.exec(address) ?? [];
  if (ipv4 || !address.includes(':')) return ipv4 ?? address;
  const [before = [], after = []] = address
    .split('::')
    .map((part) => part.split(':').filter((group) => group !== ''));
  const zeros = Array<string>(GROUPS - before.length - after.length).fill('0');
  return [...before, ...zeros, ...after].slice(0, NETWORK_GROUPS).join(':');
}
