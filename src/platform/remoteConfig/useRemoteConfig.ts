/*
 * Connects React components to the configuration that the service holds, and narrows it to one
 * prefix on request.
 */
import { useMemo, useSyncExternalStore } from 'react';
import { remoteConfigService } from './index';
import type { RemoteConfiguration, RemoteItem, RemoteItemContents } from './types';

function subscribe(onChange: () => void) {
  const subscription = remoteConfigService.onChange(onChange);
  return () => subscription.remove();
}
/**
 * React compares snapshots by identity, so it only notices a change if `config` is then another
 * object.
 */
const getConfig = () => remoteConfigService.config;

/**
 * Returns the maker's values, or only those whose keys start with `prefix`. The component renders again when they
 * change.
 */
export function useRemoteConfig(): RemoteConfiguration;
export function useRemoteConfig(prefix: 'feature_'): Readonly<Record<string, boolean>>;
export function useRemoteConfig<Prefix extends keyof RemoteItemContents>(
  prefix: Prefix,
): Readonly<Record<string, RemoteItem<RemoteItemContents[Prefix]>>>;
export function useRemoteConfig(prefix = ''): object {
  const config = useSyncExternalStore(subscribe, getConfig, getConfig);
  // Filtering creates a new object, so the result is kept until the configuration or the prefix
  // changes.
  return useMemo(
    () =>
      prefix ? Object.fromEntries(Object.entries(config).filter(([key]) => key.startsWith(prefix))) : config,
    [config, prefix],
  );
}
