// Something that the app can't begin without, tried until it works. The waiting screen draws these values.
import { makeObservable, observable, runInAction } from 'mobx';
import { device, type NetworkStatus } from '#platform/device/device.ts';

/** Milliseconds: presses that follow each other faster count as one. */
const PRESS_PAUSE = 800;
/**
 * Milliseconds until the next attempt, each time twice as many: devices know whether they have a network, not whether it reaches
 * the server. The user sits and waits, so these are shorter than those of the sync.
 */
const FIRST_PAUSE = 2000;
const LONGEST_PAUSE = 60_000;

export class NetworkRetry {
  isLoading = false;
  /** The last attempt has failed. */
  showRetry = false;
  isConnected = true;
  private readonly attempt: () => Promise<boolean>;
  private hasSucceeded = false;
  private isTrying = false;
  /** The network came back during the present attempt, which may have suffered from its absence. */
  private isDueAgain = false;
  private lastPress = -PRESS_PAUSE;
  private isStarted = false;
  private pause = FIRST_PAUSE;
  private nextAttempt: ReturnType<typeof setTimeout> | undefined;

  /** `attempt` resolves to whether it has worked, and never rejects. */
  constructor(attempt: () => Promise<boolean>) {
    this.attempt = attempt;
    makeObservable(this, { isLoading: observable, showRetry: observable, isConnected: observable });
  }

  /**
   * Tries at once, also when the device says that it has no network: the server can be on this machine. Then tries again by
   * itself, and whenever the network comes back. Gives back the function that ends it.
   */
  start(): () => void {
    this.isStarted = true;
    const unsubscribe = device.network.subscribe((status) => this.report(status));
    void device.network.fetch().then((status) => this.report(status));
    this.tryVisibly();
    return () => {
      this.isStarted = false;
      clearTimeout(this.nextAttempt);
      unsubscribe();
    };
  }

  /** For the button. */
  retry(): void {
    const now = performance.now();
    const isQuick = now - this.lastPress < PRESS_PAUSE;
    this.lastPress = now;
    if (!isQuick) this.tryVisibly();
  }

  private report({ isConnected }: NetworkStatus): void {
    const hasReturned = isConnected && !this.isConnected;
    runInAction(() => {
      this.isConnected = isConnected;
    });
    if (!hasReturned) return;
    this.isDueAgain = true;
    this.pause = FIRST_PAUSE;
    this.tryVisibly();
  }

  private tryVisibly(): void {
    if (this.hasSucceeded) return;
    this.show({ isLoading: true, showRetry: false });
    void this.run();
  }

  /** An attempt that nobody asked for leaves the screen as it is: its button would come and go. */
  private async run(): Promise<void> {
    if (this.isTrying) return;
    this.isTrying = true;
    clearTimeout(this.nextAttempt);
    do {
      this.isDueAgain = false;
      this.hasSucceeded = await this.attempt();
    } while (!this.hasSucceeded && this.isDueAgain);
    this.isTrying = false;
    this.show({ isLoading: false, showRetry: !this.hasSucceeded });
    if (this.hasSucceeded || !this.isStarted) return;
    this.nextAttempt = setTimeout(() => void this.run(), this.pause);
    this.pause = Math.min(2 * this.pause, LONGEST_PAUSE);
  }

  private show(state: { isLoading: boolean; showRetry: boolean }): void {
    runInAction(() => Object.assign(this, state));
  }
}
