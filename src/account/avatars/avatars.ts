// The pictures of users. Every address can go straight into an image element.
import { imgUrlResizeH, loadAddress } from '#core/api/imageAddresses.ts';
import avatar_1 from './avatar_1.svg';
import avatar_2 from './avatar_2.svg';
import avatar_3 from './avatar_3.svg';
import avatar_4 from './avatar_4.svg';

/** Those that come with the app, by the key that a `User` record keeps, in the order in which they are offered. */
export const BUILT_IN_AVATARS: Readonly<Record<string, string>> = { avatar_1, avatar_2, avatar_3, avatar_4 };

interface Pictured {
  readonly isFormal: boolean;
  readonly profilePicUrl?: string | null;
}

/** `name`: a built-in avatar's key or the address of an uploaded picture. `height`: in pixels of the picture. */
export function getNetAvatar(name: string | null | undefined, height?: number): string {
  if (name?.startsWith('https://')) {
    return height === undefined ? loadAddress(name) : imgUrlResizeH(name, height);
  }
  const isBuiltIn = typeof name === 'string' && Object.hasOwn(BUILT_IN_AVATARS, name);
  return isBuiltIn ? BUILT_IN_AVATARS[name]! : avatar_1;
}

/** A visitor always has the first built-in avatar. */
export const getUserHeaderImage = ({ isFormal, profilePicUrl }: Pictured, height?: number): string =>
  getNetAvatar(isFormal ? profilePicUrl : null, height);
