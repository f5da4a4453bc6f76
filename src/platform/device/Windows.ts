// The windows in which the app is open on this device. They share its storage.

export interface Windows {
  /** Waits while another window does work of that name. */
  inTurn<T>(name: string, work: () => Promise<T>): Promise<T>;
}
