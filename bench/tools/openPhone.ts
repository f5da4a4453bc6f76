// A page as a phone shows it, in a browser of its own.
import { chromium, type Page } from '@playwright/test';
import { findChromium } from '../../scripts/findChromium.ts';

interface Phone {
  page: Page;
  /** How many times slower than this machine the processor is from now on. */
  slowDown(times: number): Promise<void>;
  close(): Promise<void>;
}

export async function openPhone(): Promise<Phone> {
  const browser = await chromium.launch({
    executablePath: findChromium(),
    args: ['--disable-background-networking'],
  });
  const context = await browser.newContext({
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 2,
    isMobile: true,
    hasTouch: true,
  });
  const page = await context.newPage();
  const session = await context.newCDPSession(page);
  return {
    page,
    async slowDown(rate) {
      await session.send('Emulation.setCPUThrottlingRate', { rate });
    },
    close: () => browser.close(),
  };
}
