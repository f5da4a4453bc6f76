// Short sounds from the folder "sounds", played without delay by the audio engine.
import type { Sounds } from '#platform/device/device.ts';

export function browserSounds(): Sounds {
  // Made for the first sound that plays: before the user's first touch a browser would refuse it.
  let engine: AudioContext | null = null;
  let playing = 0;

  function play(sound: AudioBuffer) {
    engine ??= new AudioContext();
    const source = new AudioBufferSourceNode(engine, { buffer: sound });
    source.connect(engine.destination);
    playing += 1;
    source.addEventListener('ended', () => {
      playing -= 1;
      // A running engine keeps the phone's audio hardware awake.
      if (playing === 0) void engine?.suspend();
    });
    void engine.resume();
    source.start();
  }

  return {
    async load(fileName) {
      const response = await fetch(`${import.meta.env.BASE_URL}sounds/${encodeURIComponent(fileName)}`);
      if (!response.ok) throw new Error(`The sound "${fileName}" is missing (${response.status}).`);
      const decoder = new OfflineAudioContext(1, 1, 44100);
      let sound: AudioBuffer | null = await decoder.decodeAudioData(await response.arrayBuffer());
      return {
        duration: sound.duration,
        channelCount: sound.numberOfChannels,
        play() {
          if (sound) play(sound);
        },
        release() {
          sound = null;
        },
      };
    },
  };
}
