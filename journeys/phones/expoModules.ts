import { EventEmitter } from 'node:events';
import { createFake, doNothing, isMissingNativeModule, type Members, subscription } from './createFake.ts';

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
  playing = false;
  keepScreenOnWhilePlaying = true;
  constructor() {
    super();
    videoPlayers.add(this);
  }
  override release() {
    videoPlayers.delete(this);
  }
  override addListener(name: string, listener: () => void) {
    this.on(name, listener);
    return { remove: () => this.off(name, listener) } as never;
  }
  play() {
    this.playing = true;
  }
  pause() {
    this.playing = false;
  }
  async replaceAsync() {}
}

/** Players that the last started phone has created and not released. */
const videoPlayers = new Set<VideoPlayer>();

/** The last started phone's storage for downloaded videos. */
export const videoCache = { maxBytes: 0 };

/** For each playing video, whether it keeps the phone's screen on. */
export const listPlayingVideos = () =>
  [...videoPlayers].flatMap(({ playing, keepScreenOnWhilePlaying }) =>
    playing ? [{ keepsScreenOn: keepScreenOnWhilePlaying }] : [],
  );

export function createExpoModules() {
  videoPlayers.clear();
  // The library's default
  videoCache.maxBytes = 1024 ** 3;
  const secrets = new Map<string, string>();
  const observedEvents = new Set<string>();
  const locale = { languageTag: 'en-US', languageCode: 'en', languageRegionCode: 'US', regionCode: 'US' };
  const fakeModules: Record<string, Members> = {
    ExpoFetchModule: { NativeRequest, NativeResponse },
    ExpoVideo: {
      VideoPlayer,
      async setVideoCacheSizeAsync(bytes: number) {
        if (videoPlayers.size > 0) throw new Error('There are active players');
        videoCache.maxBytes = bytes;
      },
    },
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
    ExpoFontLoader: { getLoadedFonts: () => [], loadAsync: doNothing },
    ExpoNotificationsHandlerModule: {
      addListener(event: string) {
        observedEvents.add(event);
        return { remove: () => observedEvents.delete(event) };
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
        if (typeof name === 'symbol' || isMissingNativeModule(name)) return undefined;
        const module =
          modules.get(name) ??
          createFake({ addListener: () => subscription, ...fakeModules[name] }, (member) => {
            if (/^[A-Z][a-z]/.test(member)) return SharedObject;
            return /^(get|has|is)[A-Z].*(?<!Async)$/.test(member) ? doNothing : async () => undefined;
          });
        modules.set(name, module);
        return module;
      },
    },
  );
  /** Whether the app already listens for due reminders. A reminder that is due earlier is lost. */
  const isListeningForReminders = () => observedEvents.has('onHandleNotification');
  return { all, isListeningForReminders };
}
