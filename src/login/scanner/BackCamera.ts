// The camera at the back of the device, open from the moment the user allows it until the page closes.
import { makeAutoObservable, observableRef, runInAction } from 'mobx';

export class BackCamera {
  stream: MediaStream | null = null;
  /** There is no camera to ask for, or none that a page without HTTPS may use. */
  isMissing = false;
  private isWanted = false;

  constructor() {
    makeAutoObservable<this, 'isWanted'>(this, { stream: observableRef, isWanted: false });
  }

  /** The browser asks the user. Resolves to whether the camera can be used. */
  async open(): Promise<boolean> {
    this.isWanted = true;
    try {
      // Not demanded: the one camera of a notebook will do.
      const video = { facingMode: 'environment', width: { ideal: 1280 } };
      this.show(await navigator.mediaDevices.getUserMedia({ video }));
      if (!this.isWanted) this.show(null);
    } catch (error) {
      runInAction(() => {
        this.isMissing = !(error instanceof DOMException && error.name === 'NotAllowedError');
      });
    }
    return this.stream !== null;
  }

  close(): void {
    this.isWanted = false;
    this.show(null);
  }

  /** A stream that nobody stops keeps the camera's light on. */
  private show(stream: MediaStream | null): void {
    for (const track of this.stream?.getTracks() ?? []) track.stop();
    this.stream = stream;
  }
}
