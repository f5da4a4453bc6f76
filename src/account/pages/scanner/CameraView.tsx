// Shows what the camera sees, and reports the text of every QR code in it.
import { useEffect, useEffectEvent, useRef } from 'react';
import css from './CameraView.module.css';
import { createQrReader } from './createQrReader.ts';

interface CameraViewProps {
  stream: MediaStream;
  /** Called again and again while the code is in sight. */
  onRead: (text: string) => void;
}

/** Milliseconds between two looks, so that the phone stays cool. */
const PAUSE = 120;

export function CameraView({ stream, onRead }: CameraViewProps) {
  const video = useRef<HTMLVideoElement>(null);
  const report = useEffectEvent(onRead);

  useEffect(() => {
    const frame = video.current!;
    frame.srcObject = stream;
    let timer: ReturnType<typeof setTimeout>;
    let isWatching = true;
    const watch = async () => {
      const read = await createQrReader();
      const look = async () => {
        const text = frame.readyState >= frame.HAVE_CURRENT_DATA ? await read(frame) : null;
        if (!isWatching) return;
        if (text) report(text);
        timer = setTimeout(() => void look(), PAUSE);
      };
      await look();
    };
    void watch();
    return () => {
      isWatching = false;
      clearTimeout(timer);
    };
  }, [stream]);

  return <video ref={video} className={css.camera} autoPlay playsInline muted />;
}
