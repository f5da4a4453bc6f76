// Devices with the app on them, for tests whose server runs in the same process.
import { afterEach, beforeAll, beforeEach, expect, vi } from 'vitest';
import type { TestApp } from '#account/testing/startTestApp.ts';
import type { MemoryDevice } from '#platform/device/memory/memoryDevice.ts';

export const MAIL = 'someone@example.com';

/** `carry` brings their calls to the server. */
export function prepareDevices(carry: (address: string, request: RequestInit) => Promise<Response>): void {
  // The first import takes long; no test should have to wait for it.
  beforeAll(() => import('#account/testing/startTestApp.ts').then(() => {}), 60_000);
  beforeEach(() => {
    vi.stubGlobal('fetch', carry);
    for (const level of ['log', 'warn', 'error'] as const)
      vi.spyOn(console, level).mockImplementation(() => {});
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
    vi.restoreAllMocks();
  });
}

/** A device with modules, and so with an account, of its own. The same memory again is a restart. */
export async function startApp(memory?: MemoryDevice): Promise<TestApp> {
  vi.resetModules();
  const { startTestApp } = await import('#account/testing/startTestApp.ts');
  return startTestApp(memory);
}

export async function startWithUser(): Promise<TestApp> {
  const app = await startApp();
  await eventually(() => expect(app.getUser()).not.toBeNull());
  return app;
}

/** `codes`: the last one for each address. */
export async function signInWithCode(app: TestApp, codes: ReadonlyMap<string, string>): Promise<void> {
  const login = app.newLoginStore();
  login.toggleAgreed();
  login.setMode('email');
  login.entry.setContact(MAIL);
  await login.entry.requestCode();
  login.entry.setCode(codes.get(MAIL)!);
  await login.signIn();
  login.dispose();
  await eventually(() => expect(app.getUser()?.isFormal).toBe(true));
}

/** A busy machine may need more than the usual second. */
export const eventually = (check: () => void | Promise<void>) => vi.waitFor(check, 20_000);
