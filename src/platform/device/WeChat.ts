// Signing in and sharing through WeChat. The phone's side of the app offers the SDK's bare calls; here they become promises
// that end with WeChat's answer.
import type { SecureRandom } from './device.ts';

/** What WeChat tells the app when the user comes back from it. */
export interface WeChatResponse {
  type: 'SendAuth.Resp' | 'SendMessageToWX.Resp';
  /** 0 for success. */
  errCode: number;
  errStr?: string;
  /** Of a granted authorisation: the server exchanges it for the user. */
  code?: string;
  /** Of a granted authorisation: as the request sent it. */
  state?: string;
}

interface ShareTarget {
  /** WeChat's number of the place to share to; 0, a chat, unless given. */
  scene?: number;
}

interface SharedWebpage extends ShareTarget {
  title: string;
  description: string;
  webpageUrl: string;
  /** An image of the phone's side, for the thumbnail. */
  imageName: string;
}

interface SharedImage extends ShareTarget {
  /** A file of this device. */
  imageUrl: string;
}

/** The phone's side. A call that resolves to false did not reach WeChat. */
export interface WeChatSdk {
  registerApp(appId: string, universalLink: string): Promise<boolean>;
  isWXAppInstalled(): Promise<boolean>;
  sendAuthRequest(scope: string, state: string): Promise<boolean>;
  shareWebpage(page: SharedWebpage): Promise<boolean>;
  shareLocalImage(image: SharedImage): Promise<boolean>;
  /** Gives back the function that ends the listening. */
  subscribe(listener: (response: WeChatResponse) => void): () => void;
}

/** WeChat's answer was no, for example because the user cancelled. */
class WechatError extends Error {
  override name = 'WechatError';
  readonly code: number;

  constructor({ errCode, errStr }: WeChatResponse) {
    super(errStr || String(errCode));
    this.code = errCode;
  }
}

interface Request {
  type: WeChatResponse['type'];
  send: () => Promise<boolean>;
  /** Present where an answer tells which request it belongs to. */
  state?: string;
}

export class WeChat {
  readonly #sdk: WeChatSdk;
  readonly #random: SecureRandom;
  #registration: Promise<boolean> | null = null;
  #isRegistered = false;
  /** Ends the waiting for an answer that never came. */
  readonly #endWaiting = new Map<WeChatResponse['type'], () => void>();

  constructor(sdk: WeChatSdk, random: SecureRandom) {
    this.#sdk = sdk;
    this.#random = random;
  }

  /** Once is enough: later calls share the attempt, unless it has failed. */
  registerApp(appId: string, universalLink: string): Promise<boolean> {
    this.#registration ??= this.#register(appId, universalLink).finally(() => {
      if (!this.#isRegistered) this.#registration = null;
    });
    return this.#registration;
  }

  async isWXAppInstalled(): Promise<boolean> {
    this.#needRegistration();
    return this.#sdk.isWXAppInstalled();
  }

  /** Rejects with a `WechatError` when the user refuses. */
  sendAuthRequest(scope: string): Promise<WeChatResponse> {
    const state = Array.from(this.#random.getBytes(16), (byte) => byte.toString(16).padStart(2, '0')).join(
      '',
    );
    return this.#ask({ type: 'SendAuth.Resp', state, send: () => this.#sdk.sendAuthRequest(scope, state) });
  }

  async shareWebpage(page: SharedWebpage): Promise<WeChatResponse> {
    return this.#share(() => this.#sdk.shareWebpage({ scene: 0, ...page }));
  }

  async shareLocalImage(image: SharedImage): Promise<WeChatResponse> {
    return this.#share(() => this.#sdk.shareLocalImage({ scene: 0, ...image }));
  }

  async #register(appId: string, universalLink: string): Promise<boolean> {
    this.#isRegistered = await this.#sdk.registerApp(appId, universalLink);
    return this.#isRegistered;
  }

  #needRegistration(): void {
    if (!this.#isRegistered) throw new Error('registerApp required.');
  }

  #share(send: Request['send']): Promise<WeChatResponse> {
    this.#needRegistration();
    return this.#ask({ type: 'SendMessageToWX.Resp', send });
  }

  /**
   * Listens before it sends, because the answer can be quick. A user who comes back without one may ask again: the new request
   * then takes the place of the old one, which stays open for good.
   */
  async #ask({ type, send, state }: Request): Promise<WeChatResponse> {
    const { promise: answer, resolve } = Promise.withResolvers<WeChatResponse>();
    this.#endWaiting.get(type)?.();
    const endWaiting = this.#sdk.subscribe((response) => {
      // Anybody can send the app a grant; only the answer to this request carries its state.
      const isForeign = response.errCode === 0 && state !== undefined && response.state !== state;
      if (response.type === type && !isForeign) resolve(response);
    });
    this.#endWaiting.set(type, endWaiting);
    try {
      if (!(await send())) throw new Error('WeChat API invoke returns false.');
      const response = await answer;
      if (response.errCode !== 0) throw new WechatError(response);
      return response;
    } finally {
      endWaiting();
    }
  }
}
