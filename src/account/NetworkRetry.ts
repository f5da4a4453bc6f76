// Something that the app can't begin without, tried until it works. The waiting screen draws these values.
import { makeAutoObservable, runInAction } from 'mobx';
import { device, type NetworkStatus } from '#platform/device/device.ts';

/** Milliseconds: presses that follow each other faster count as one. */
const PRESS_PAUSE = 800;

export class NetworkRetry {
  isLoading = false;
  /** The last attempt has failed. */
  showRetry = false;
  isConnected = true;
  private readonly attempt: () => Promise<boolean>;
  private hasSucceeded = false;
  /** The network came back during the present attempt, which may have suffered from its absence. */
  private isDueAgain = false;
  private lastPress = -PRESS_PAUSE;

  /** `attempt` resolves to whether it has worked, and never rejects. */
  constructor(attempt: () => Promise<boolean>) {
    this.attempt = attempt;
    makeAutoObservable<this, 'attempt' | 'hasSucceeded' | 'isDueAgain' | 'lastPress'>(
      this,
      { attempt: false, hasSucceeded: false, isDueAgain: false, lastPress: false },
      { autoBind: true },
    );
  }

  /**
   * Tries at once, also when the device says that it has no network: the server can be on this machine. Then tries again
   * whenever the network comes back. Gives back the function that ends it.
   */
  start(): () => void {
    const unsubscribe = device.network.subscribe((status) => this.report(status));
    void device.network.fetch().then((status) => this.report(status));
    void this.run();
    return unsubscribe;
  }

  /** For the button. */
  retry(): void {
    const now = performance.now();
    const isQuick = now - this.lastPress < PRESS_PAUSE;
    this.lastPress = now;
    if (!isQuick) void this.run();
  }

  private report({ isConnected }: NetworkStatus): void {
    const hasReturned = isConnected && !this.isConnected;
    this.isConnected = isConnected;
    if (!hasReturned) return;
    this.isDueAgain = true;
    void this.run();
  }

  private async run(): Promise<void> {
    if (this.isLoading || this.hasSucceeded) return;
    this.isLoading = true;
    this.showRetry = false;
    do {
      this.isDueAgain = false;
      this.hasSucceeded = await this.attempt();
    } while (!this.hasSucceeded && this.isDueAgain);
    runInAction(() => {
      this.isLoading = false;
      this.showRetry = !this.hasSucceeded;
    });
  }
}
