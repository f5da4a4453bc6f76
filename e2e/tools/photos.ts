// Photos for browser tests, and what can be seen in them.
import type { Locator, Page } from '@playwright/test';
import sharp from 'sharp';

type Photo = Awaited<ReturnType<typeof fourColours>>;

const COLORS = ['#e03030', '#30c040', '#3050e0', '#f0d020'];

/** Four fields of colour, stored lying on its side with a note to turn it, as phones do. */
export async function fourColours(width = 1200, height = 1600) {
  const fields = COLORS.map((background, index) => ({
    input: { create: { width: width / 2, height: height / 2, channels: 3 as const, background } },
    left: (index % 2) * (width / 2),
    top: Math.floor(index / 2) * (height / 2),
  }));
  const upright = await sharp({ create: { width, height, channels: 3, background: '#000' } })
    .composite(fields)
    .png()
    .toBuffer();
  const buffer = await sharp(upright).rotate(-90).withMetadata({ orientation: 6 }).jpeg().toBuffer();
  return { name: 'photo.jpg', mimeType: 'image/jpeg', buffer };
}

/** The part of all points, 0 to 1, at which two pictures of the same thing show another colour. */
export async function difference(one: Buffer, other: Buffer): Promise<number> {
  const [first, second] = await Promise.all(
    [one, other].map((picture) =>
      sharp(picture).removeAlpha().resize(400, 400, { fit: 'fill' }).raw().toBuffer(),
    ),
  );
  let differing = 0;
  for (let at = 0; at < first!.length; at += 3) {
    const isOther = [0, 1, 2].some(
      (channel) => Math.abs(first![at + channel]! - second![at + channel]!) > 90,
    );
    if (isOther) differing += 1;
  }
  return differing / (first!.length / 3);
}

/** Presses the opener and chooses the photos, as the user does. */
export async function choose(page: Page, opener: Locator, ...photos: Photo[]): Promise<void> {
  const chooser = page.waitForEvent('filechooser');
  await opener.tap();
  await (await chooser).setFiles(photos);
}
