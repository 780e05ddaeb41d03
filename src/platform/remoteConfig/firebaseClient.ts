import type { RemoteConfigClient } from './types';

interface Values {
  defaultConfig: Record<string, string | number | boolean>;
  settings: { minimumFetchIntervalMillis: number; fetchTimeoutMillis: number };
}

/** Functions that the libraries for phones and browsers have in common. */
interface Library<Config extends Values> {
  fetchAndActivate(config: Config): Promise<unknown>;
  activate(config: Config): Promise<unknown>;
  getAll(config: Config): Record<string, { asString(): string }>;
  onConfigUpdate(
    config: Config,
    observer: { next(): void; error(error: unknown): void; complete(): void },
  ): unknown;
}

export function createFirebaseClient<Config extends Values>(
  library: Library<Config>,
  config: Config,
): RemoteConfigClient {
  return {
    async start(defaults, minimumFetchIntervalMillis) {
      config.defaultConfig = defaults;
      config.settings = { ...config.settings, minimumFetchIntervalMillis };
      await library.fetchAndActivate(config);
    },
    activate: () => library.activate(config),
    getAll: () =>
      Object.fromEntries(
        Object.entries(library.getAll(config)).map(([key, value]) => [key, value.asString()]),
      ),
    onUpdate: (observer) => void library.onConfigUpdate(config, { ...observer, complete() {} }),
  };
}
