import { systemLog } from '@/base/log';
import { sentryCaptureException } from '@/platform/crashReporting';
import type { RemoteConfigParameterSchema } from './schemas';
import type { RemoteConfigClient, RemoteConfigDefaults, RemoteConfiguration } from './types';

const MINIMUM_FETCH_INTERVAL_MS = 3_600_000;

type Listener = (config: RemoteConfiguration) => void;

/**
 * Whether the error means that the connection for updates was lost. The library then reconnects by itself. Phones and
 * browsers write this error code differently.
 */
const isConnectionLoss = (error: unknown) =>
  /stream[-_]error$/.test(String((error as { code?: unknown } | null)?.code));

/** Holds the current configuration: all valid values that the maker has set, and the defaults for the others. */
export class RemoteConfigService {
  initialized = false;
  config: RemoteConfiguration;
  private readonly parameterSchemas: readonly RemoteConfigParameterSchema[];
  private readonly defaultValues: RemoteConfigDefaults;
  private readonly connect: () => Promise<RemoteConfigClient>;
  private readonly listeners = new Set<Listener>();

  constructor(
    parameterSchemas: readonly RemoteConfigParameterSchema[],
    defaultValues: RemoteConfigDefaults,
    connect: () => Promise<RemoteConfigClient>,
  ) {
    this.parameterSchemas = parameterSchemas;
    this.defaultValues = defaultValues;
    this.connect = connect;
    this.config = { ...defaultValues };
  }

  /** Loads the first values. Never fails: without a network, the defaults apply until the next start. */
  async init(): Promise<void> {
    if (this.initialized) return;
    try {
      const client = await this.connect();
      await client.start({ ...this.defaultValues }, MINIMUM_FETCH_INTERVAL_MS);
      this.initialized = true;
      this.setRemoteConfigValues(this.parseRemoteConfigValues(client));
      this.setupConfigUpdateListener(client);
      systemLog.info('Remote config initialized', this.config);
    } catch (error) {
      this.fail(error, 'init');
    }
  }

  onChange(listener: Listener): { remove(): void } {
    this.listeners.add(listener);
    return { remove: () => void this.listeners.delete(listener) };
  }

  private setupConfigUpdateListener(client: RemoteConfigClient): void {
    client.onUpdate({
      next: async () => {
        try {
          await client.activate();
          this.setRemoteConfigValues(this.parseRemoteConfigValues(client));
        } catch (error) {
          this.fail(error, 'onConfigUpdated');
        }
      },
      error: (error) => this.fail(error, 'onConfigUpdated'),
    });
  }

  private parseRemoteConfigValues(client: RemoteConfigClient): Record<string, unknown> {
    const values: Record<string, unknown> = {};
    for (const [key, value] of Object.entries(client.getAll())) {
      const found = this.parameterSchemas.find(({ prefix }) => key.startsWith(prefix));
      if (!found) {
        systemLog.warn('No remote config parameter schema found for key', key);
        continue;
      }
      try {
        values[key] = found.schema(value);
      } catch (error) {
        systemLog.error('Failed to parse remote config value', { key, value }, error);
        sentryCaptureException({
          error,
          extra: { key, value },
          tags: { functionName: 'RemoteConfigService.parseRemoteConfigValues' },
        });
        if (key in this.defaultValues) values[key] = this.defaultValues[key as keyof RemoteConfigDefaults];
      }
    }
    return values;
  }

  /** Replaces the given values. All others keep their last value. */
  private setRemoteConfigValues(values: Record<string, unknown>): void {
    this.config = { ...this.config, ...values } as RemoteConfiguration;
    systemLog.info('Remote config values updated', this.config);
    for (const listener of [...this.listeners]) listener(this.config);
  }

  private fail(error: unknown, step: string): void {
    systemLog.error('Remote config fetch failed:', error);
    if (isConnectionLoss(error)) return;
    sentryCaptureException({ error, tags: { functionName: `RemoteConfigService.${step}` } });
  }
}
