// Short sounds that come with the app.

export interface LoadedSound {
  /** Seconds. */
  readonly duration: number;
  readonly channelCount: number;
  play(): void;
  release(): void;
}

export interface Sounds {
  /** Rejects when the file is missing or can't be played. */
  load(fileName: string): Promise<LoadedSound>;
}
