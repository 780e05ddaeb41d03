import { EventEmitter } from 'node:events';
import { isMissing, type Members, nothing, pretend, subscription } from './pretend.ts';

export class SharedObject extends EventEmitter {
  release() {}
}

class NativeResponse extends SharedObject {
  answer?: Response;
  content = new ArrayBuffer(0);
  get _rawHeaders() {
    return [...(this.answer?.headers ?? [])];
  }
  get status() {
    return this.answer?.status ?? -1;
  }
  get statusText() {
    return this.answer?.statusText ?? '';
  }
  get url() {
    return this.answer?.url ?? '';
  }
  get redirected() {
    return !!this.answer?.redirected;
  }
  async arrayBuffer() {
    return this.content;
  }
  async text() {
    return new TextDecoder().decode(this.content);
  }
}

class NativeRequest extends SharedObject {
  readonly #response: NativeResponse;
  readonly #cancellation = new AbortController();
  constructor(response: NativeResponse) {
    super();
    this.#response = response;
  }
  async start(
    url: string,
    { method, headers }: { method: string; headers: [string, string][] },
    body?: Uint8Array,
  ) {
    const { signal } = this.#cancellation;
    const answer = await fetch(url, { method, headers, body: body && Buffer.from(body), signal });
    this.#response.content = await answer.arrayBuffer();
    this.#response.answer = answer;
  }
  cancel() {
    this.#cancellation.abort();
  }
}

class FileSystemEntry extends SharedObject {
  exists = false;
  validatePath() {}
  create() {}
  async write() {}
  async move() {}
}

class VideoPlayer extends SharedObject {
  status = 'idle';
  currentTime = 0;
  override addListener(name: string, listener: () => void) {
    this.on(name, listener);
    return { remove: () => this.off(name, listener) } as never;
  }
  play() {}
  pause() {}
  async replaceAsync() {}
}

export function createExpoModules() {
  const secrets = new Map<string, string>();
  const heard = new Set<string>();
  const locale = { languageTag: 'en-US', languageCode: 'en', languageRegionCode: 'US', regionCode: 'US' };
  const answers: Record<string, Members> = {
    ExpoFetchModule: { NativeRequest, NativeResponse },
    ExpoVideo: { VideoPlayer },
    MonotonicClock: { now: () => performance.now() },
    LiveActivities: { getActivities: () => [], getPushToStartToken: () => '' },
    ExpoLocalization: {
      getLocales: () => [{ ...locale, measurementSystem: 'us', temperatureUnit: 'fahrenheit' }],
      getCalendars: () => [{ timeZone: 'America/New_York' }],
    },
    ExpoSecureStore: {
      getValueWithKeyAsync: async (key: string) => secrets.get(key) ?? null,
      setValueWithKeyAsync: async (value: string, key: string) => void secrets.set(key, value),
      deleteValueWithKeyAsync: async (key: string) => void secrets.delete(key),
    },
    ExpoCrypto: { getRandomValues: <Values>(values: Values) => crypto.getRandomValues(values as never) },
    ExpoAsset: { downloadAsync: async () => 'file:///asset' },
    ExpoFontLoader: { getLoadedFonts: () => [], loadAsync: nothing },
    ExpoNotificationsHandlerModule: {
      addListener(event: string) {
        heard.add(event);
        return { remove: () => heard.delete(event) };
      },
    },
    ExpoNotificationPresenter: { getPresentedNotificationsAsync: async () => [] },
    ExpoNotificationScheduler: { getAllScheduledNotificationsAsync: async () => [] },
    ExpoNotificationPermissionsModule: {
      getPermissionsAsync: async () => ({ granted: true }),
      getExactAlarmPermissionsAsync: async () => ({ granted: true }),
    },
    FileSystem: {
      FileSystemFile: FileSystemEntry,
      FileSystemDirectory: FileSystemEntry,
      cacheDirectory: 'file:///cache',
    },
  };
  const modules = new Map<string, object>();
  const all = new Proxy<Members>(
    {},
    {
      has: () => true,
      get(_, name) {
        if (typeof name === 'symbol' || isMissing(name)) return undefined;
        const module =
          modules.get(name) ??
          pretend({ addListener: () => subscription, ...answers[name] }, (member) => {
            if (/^[A-Z][a-z]/.test(member)) return SharedObject;
            return /^(get|has|is)[A-Z].*(?<!Async)$/.test(member) ? nothing : async () => undefined;
          });
        modules.set(name, module);
        return module;
      },
    },
  );
  /** An open app is asked whether to show a reminder that is due. Where nobody listens yet, it is lost. */
  const isAskedForReminders = () => heard.has('onHandleNotification');
  return { all, isAskedForReminders };
}
