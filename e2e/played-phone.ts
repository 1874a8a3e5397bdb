import { readFileSync } from 'node:fs';
import type { HttpOptions } from '@capacitor/core';
import type { Page } from '@playwright/test';

type System = 'android' | 'ios';

/** What the page posts to the phone: a call of a Capacitor plugin, or one of the push client's Cordova plugin. */
type Message =
  | { type?: 'message'; callbackId: string; pluginId: string; methodName: string; options: never }
  | { type: 'cordova'; callbackId: string; action: string }
  | { type: 'js.error' };

type Plugin = Record<string, (options: never) => unknown>;

const bridges = {
  android: '@capacitor/android/capacitor/src/main/assets/native-bridge.js',
  ios: '@capacitor/ios/Capacitor/Capacitor/assets/native-bridge.js',
};

/** How each web view lets the page reach the phone. iOS answers the bridge's questions about its settings by prompt. */
const doors = {
  android: `window.androidBridge = { postMessage: (text) => void toPhone(text) };`,
  ios: `window.webkit = { messageHandlers: { bridge: { postMessage: (data) => void toPhone(JSON.stringify(data)) } } };
        window.prompt = () => 'false';`,
};

const nothing = () => undefined;

/** A phone around the page: Capacitor's own bridge runs in it, and this class answers as the native plugins do. */
export class PlayedPhone {
  readonly preferences = new Map<string, string>();
  readonly secureStorage = new Map<string, string>();
  version = '1.0.0';
  splashScreenShown = false;
  /** How often the page was loaded with no splash screen over it. */
  whiteScreens = 0;
  connectionType: 'wifi' | 'none' = 'wifi';
  reviewsRequested = 0;
  savedFiles: string[] = [];
  /** What the app has handed to the sheet for sharing. */
  readonly sharedFiles: string[] = [];

  private pushId: string | null = null;
  /** The callback of the push client's last call in this launch, by the name of the call. */
  private readonly pushCallbacks = new Map<string, string>();
  private launches = 0;
  private readonly page: Page;
  private readonly system: System;

  private readonly plugins: Record<string, Plugin> = {
    CapacitorHttp: {
      request: (options: HttpOptions) => request(this.system, options),
      get: (options: HttpOptions) => request(this.system, { ...options, method: 'GET' }),
    },
    Filesystem: {
      writeFile: ({ path }) => {
        this.savedFiles.push(path);
        return { uri: `file:///cache/${path as string}` };
      },
      rmdir: ({ path }) => {
        this.savedFiles = this.savedFiles.filter((file) => !file.startsWith(`${path as string}/`));
      },
    },
    Share: { share: ({ files }) => void this.sharedFiles.push(...(files as string[])) },
    Preferences: {
      get: ({ key }) => ({ value: this.preferences.get(key) ?? null }),
      set: ({ key, value }) => void this.preferences.set(key, value),
      remove: ({ key }) => void this.preferences.delete(key),
      keys: () => ({ keys: [...this.preferences.keys()] }),
    },
    SecureStorage: {
      internalGetItem: ({ prefixedKey }) => ({ data: this.secureStorage.get(prefixedKey) ?? null }),
      internalSetItem: ({ prefixedKey, data }) => void this.secureStorage.set(prefixedKey, data),
      internalRemoveItem: ({ prefixedKey }) => ({ success: this.secureStorage.delete(prefixedKey) }),
      internalGetPrefixedKeys: ({ prefix }) => ({
        keys: [...this.secureStorage.keys()].filter((key) => key.startsWith(prefix)),
      }),
    },
    Geolocation: {
      checkPermissions: () => ({ location: 'granted', coarseLocation: 'granted' }),
      getCurrentPosition: () => ({ coords: { latitude: -2.5307, longitude: -44.3068 } }),
    },
    App: { getInfo: () => ({ version: this.version }) },
    SplashScreen: {
      show: () => void (this.splashScreenShown = true),
      hide: () => void (this.splashScreenShown = false),
    },
    StatusBar: { setStyle: nothing, setBackgroundColor: nothing, show: nothing, hide: nothing },
    Network: {
      getStatus: () => ({ connected: this.connectionType !== 'none', connectionType: this.connectionType }),
    },
    // Hears all that the page logs on iOS. A call that failed would be logged in its turn, without end.
    Console: { log: nothing },
    InAppReview: { requestReview: () => void this.reviewsRequested++ },
    Haptics: { impact: nothing, notification: nothing },
    Keyboard: {
      hide: () => {
        if (this.system === 'android') throw new Error("Can't close keyboard, not currently focused");
      },
    },
    AdvertisingId: {
      requestTracking: () => ({ value: 'Denied' }),
      getAdvertisingId: () => ({ id: '00000000-0000-0000-0000-000000000000', status: 'Denied' }),
    },
  };

  private constructor(page: Page, system: System) {
    this.page = page;
    this.system = system;
  }

  static async around(page: Page, system: System): Promise<PlayedPhone> {
    const phone = new PlayedPhone(page, system);
    page.on('domcontentloaded', () => {
      if (!phone.splashScreenShown && page.url() !== 'about:blank') phone.whiteScreens++;
    });
    const headers = Object.entries(phone.plugins).map(([name, plugin]) => ({
      name,
      methods: [...Object.keys(plugin).map((name) => ({ name, rtype: 'promise' })), { name: 'addListener' }],
    }));
    await page.exposeFunction('toPhone', (text: string) => phone.hear(JSON.parse(text) as Message));
    await page.addInitScript(
      [
        doors[system],
        `window.Capacitor = { Plugins: {}, PluginHeaders: ${JSON.stringify(headers)} };`,
        readFileSync(`node_modules/${bridges[system]}`, 'utf8'),
        readFileSync('node_modules/@capacitor/core/cordova.js', 'utf8'),
        `cordova.define('cordova/plugin_list', (require, exports, module) => (module.exports = []));`,
      ].join('\n'),
    );
    return phone;
  }

  /** Ends the app if it runs, and starts it. */
  async launch(): Promise<void> {
    await this.page.goto('about:blank');
    this.launches++;
    this.pushCallbacks.clear();
    this.splashScreenShown = true;
    await this.page.goto('/');
  }

  /** Whether the app has asked for the push id in this launch, which it does once it listens to the push client. */
  get askedForPushId(): boolean {
    return this.pushCallbacks.has('getPushSubscriptionId') && this.pushCallbacks.has('requestPermission');
  }

  /** As when the push service has registered the phone. */
  async receivePushId(id: string): Promise<void> {
    const change = { previous: { id: this.pushId }, current: { id } };
    this.pushId = id;
    await this.tellPushClient('addPushSubscriptionObserver', change);
  }

  openMessage(additionalData: object): Promise<void> {
    return this.tellPushClient('addNotificationClickListener', {
      notification: { additionalData },
      result: {},
    });
  }

  private async hear(message: Message): Promise<void> {
    if (message.type === 'js.error') return;
    if (message.type === 'cordova') return this.hearPushClient(message.action, message.callbackId);
    const { callbackId, pluginId, methodName, options } = message;
    if (methodName === 'addListener') return;
    const launch = this.launches;
    let result;
    try {
      result = { success: true, data: await this.plugins[pluginId][methodName](options) };
    } catch (reason) {
      result = {
        success: false,
        error: { message: (reason as Error).message, code: (reason as Error).name },
      };
    }
    if (launch === this.launches)
      await this.call('Capacitor.fromNative', { callbackId, pluginId, ...result });
  }

  private async hearPushClient(action: string, callbackId: string): Promise<void> {
    this.pushCallbacks.set(action, callbackId);
    if (action === 'getPushSubscriptionId') await this.tellPushClient(action, this.pushId);
    if (action === 'init' || action === 'requestPermission') await this.tellPushClient(action, true);
  }

  private tellPushClient(action: string, value: unknown): Promise<void> {
    return this.call('cordova.callbackFromNative', this.pushCallbacks.get(action), true, 1, [value], true);
  }

  private async call(name: string, ...values: unknown[]): Promise<void> {
    // The app may have ended before its call is answered.
    await this.page.evaluate(`${name}(...${JSON.stringify(values)})`).catch(nothing);
  }
}

/** The native HTTP client: a refusal is an answer like any other, and JSON is parsed whatever was asked for. */
async function request(system: System, { method, url, headers = {}, data, readTimeout }: HttpOptions) {
  const answer = await fetch(url, {
    method,
    headers,
    body: headers['Content-Type'] ? (data as string | undefined) : undefined,
    signal: readTimeout ? AbortSignal.timeout(readTimeout) : undefined,
  });
  const text = await answer.text();
  const parse = system === 'android' ? parseAsAndroid : parseAsIos;
  // iOS writes the names of headers in small letters; Android leaves them as servers usually send them.
  const spell = (name: string) => (system === 'ios' ? name : name.replace(/\b\w/g, (a) => a.toUpperCase()));
  return {
    url,
    status: answer.status,
    headers: Object.fromEntries([...answer.headers].map(([name, value]) => [spell(name), value])),
    data: answer.headers.get('Content-Type')?.includes('application/json') ? parse(text) : text,
  };
}

function parseAsAndroid(body: string): unknown {
  const text = body.trim();
  if (/^".*"$/.test(text)) return text.slice(1, -1);
  if (/^-?\d+$/.test(text) && Number(text) !== (Number(text) | 0)) {
    throw Object.assign(new Error(`For input string: "${text}"`), { name: 'NumberFormatException' });
  }
  return parsedOr(text, text && body);
}

function parseAsIos(body: string): unknown {
  return parsedOr(body, 'Os dados não puderam ser lidos porque não estão no formato correto.');
}

function parsedOr(text: string, otherwise: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return otherwise;
  }
}
