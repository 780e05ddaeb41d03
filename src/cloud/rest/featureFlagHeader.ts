import { select } from 'typed-redux-saga';
import { config } from '@/base/config';
import { selectAllFeatureFlags } from '@/state/featureFlags/slice';
import type { CallOptions } from './operation';

const HEADER = 'x-tvl-feature-flags';

/** Returns the enabled flags that the services need to know, each as "key=value,". */
export function* getSendToBackendFeatureFlags() {
  const flags = yield* select(selectAllFeatureFlags);
  return flags
    .map(({ enabled, sendToBackend }) =>
      enabled && sendToBackend ? `${sendToBackend.key}=${sendToBackend.enabled},` : '',
    )
    .join('');
}

interface Params {
  functionParams: readonly unknown[];
  /** Number of arguments that the operation declares. Options for the call follow after them. */
  declared: number;
}

/** Returns an operation's arguments with the feature flags added to the headers. Released builds don't send flags. */
export function* processFeatureFlagsParams({ functionParams, declared }: Params) {
  if (config.ENV === 'PROD') return functionParams;
  const flags = yield* getSendToBackendFeatureFlags();
  if (!flags) return functionParams;
  const args = Array.from({ length: declared }, (_, index) => functionParams[index]);
  const options = functionParams[declared] as CallOptions | undefined;
  const headers = { ...options?.headers, [HEADER]: (options?.headers?.[HEADER] ?? '') + flags };
  return [...args, { ...options, headers }];
}
