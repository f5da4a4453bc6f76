// A picture in whatever size can be had: from this device, or else from the server. One that can't be had leaves its place empty, so the
// place needs a colour of its own.
import { type ComponentProps, useEffect, useState } from 'react';
import { device } from '#platform/device/device.ts';
import { localAddress } from '#platform/device/localFile.ts';
import { keptPictures } from '#sync/storage/KeptPictures.ts';
import { AutoUploadManager } from '#sync/triggers/AutoUploadManager.ts';
import { keepShown } from './keepShown.ts';

interface PictureProps extends Omit<ComponentProps<'img'>, 'src' | 'alt' | 'onError'> {
  /** In the size that the screen asks for, or a picture of this device. */
  src: string;
  /** It can't be had now. Once the server can be reached it may load after all. */
  onMissing?: () => void;
}

/** Browsers draw a torn picture for an address that fails, and no box at all without one. */
const NOTHING = 'data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7';

export function Picture({ src, onLoad, onMissing, ...props }: PictureProps) {
  const { address, fail } = useAddress(src);
  return (
    <img
      draggable={false}
      {...props}
      alt=""
      src={address ?? NOTHING}
      data-missing={address === null || undefined}
      onLoad={(event) => {
        if (!address) return;
        const { naturalWidth: width, naturalHeight: height } = event.currentTarget;
        if (address === src) void keepShown(src, { width, height });
        onLoad?.(event);
      }}
      onError={() => {
        fail();
        if (address === src) onMissing?.();
      }}
    />
  );
}

/** Such an address has the whole picture in it, or stands for one in memory. */
const AT_HAND = /^(?:data|blob):/;

/** undefined: it is still to be found; null: it can't be had. */
function useAddress(src: string) {
  const [found, setFound] = useState<{ src: string; address: string | null }>();
  const known = AT_HAND.test(src) ? src : keptPictures.peek(src)?.url;
  const address = found?.src === src ? found.address : known;
  const isMissing = address === null;

  useEffect(() => {
    let isLeft = false;
    const look = () =>
      void findAddresses(src, (next) => {
        if (!isLeft) setFound({ src, address: next });
      });
    if (isMissing) void whenReachable(src, () => isLeft || look());
    else look();
    const endWaiting = device.network.subscribe(({ isConnected }) => {
      if (isMissing && isConnected) look();
    });
    return () => {
      isLeft = true;
      endWaiting();
    };
  }, [src, isMissing]);

  // A copy that is gone leaves the server.
  const fail = () => setFound({ src, address: address === src ? null : src });
  return { address, fail };
}

/** An image element doesn't tell a server that is away from one that has no such picture, which nobody need ask again. */
async function whenReachable(address: string, look: () => void): Promise<void> {
  const answer = await fetch(address, { method: 'HEAD' }).catch(() => null);
  const isRefused = answer !== null && answer.status >= 400 && answer.status < 500;
  if (!isRefused) AutoUploadManager.getInstance().whenReachable(look);
}

/** What is on the device shows at once; if the server has a larger one, that takes its place once it is there. */
async function findAddresses(src: string, show: (address: string) => void): Promise<void> {
  const kept = await keptPictures.find(src);
  if (!kept) {
    // One that leads nowhere fails in the image element.
    show(await localAddress(src).catch(() => src));
    return;
  }
  show(kept.url);
  if (kept.isEnough) return;
  const better = new Image();
  better.src = src;
  await better.decode().then(
    () => show(src),
    () => {},
  );
}
