// What people do with their accounts, call by call as the app does it.
import type { Server } from '../createServer.ts';
import { callServer } from './callServer.ts';

const PHONE = '13800138000';

export interface Session {
  userId: string;
  token: string;
}

interface Here {
  server: Server;
  /** The last code for each phone number and e-mail address. */
  sent: ReadonlyMap<string, string>;
}

/** `here` is asked each time: a test may go on with another server. */
export function accountCalls(here: () => Here) {
  const call = (path: string, body: unknown, token?: string) => callServer(here().server, path, body, token);
  const session = async (path: string, body: unknown, token?: string) =>
    (await call(path, body, token)).data as unknown as Session;
  const register = () => session('v3/auth/user/registerVisitor', {});
  const user = ({ userId }: Session) => here().server.backend.accounts.user(userId);

  async function askCode({ token }: Session, phoneNumber = PHONE): Promise<string> {
    await call('v3/auth/smsCode/sendCodeV1', { phoneNumber }, token);
    return here().sent.get(phoneNumber)!;
  }
  const signIn = ({ userId: uid, token }: Session, smsCode: string, phoneNumber = PHONE) =>
    call('v3/auth/user/loginV2', { uid, phoneNumber, smsCode }, token);

  async function registerFormal(phoneNumber = PHONE): Promise<Session> {
    const visitor = await register();
    await signIn(visitor, await askCode(visitor, phoneNumber), phoneNumber);
    return visitor;
  }

  return { call, session, register, user, askCode, signIn, registerFormal };
}
