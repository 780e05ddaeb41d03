import { select } from 'typed-redux-saga';
import { config } from '@/base/config';
import { selectAllFeatureFlags } from '@/state/featureFlags/slice';
import type { CallOptions } from './operation';

const HEADER = 'x-tvl-feature-flags';

/** The switched-on flags that the services want to know, each as "key=value,". */
export function* getSendToBackendFeatureFlags() {
  const flags = yield* select(selectAllFeatureFlags);
  return flags
    .map(({ enabled, sendToBackend: told }) => (enabled && told ? `${told.key}=${told.enabled},` : ''))
    .join('');
}

interface Params {
  functionParams: readonly unknown[];
  /** How many arguments the operation declares; the call's options stand after all of them. */
  declared: number;
}

/** The arguments of an operation with the feature flags in the call's headers, except in released builds. */
export function* processFeatureFlagsParams({ functionParams, declared }: Params) {
  if (config.ENV === 'PROD') return functionParams;
  const flags = yield* getSendToBackendFeatureFlags();
  if (!flags) return functionParams;
  const args = Array.from({ length: declared }, (_, index) => functionParams[index]);
  const options = functionParams[declared] as CallOptions | undefined;
  const headers = { ...options?.headers, [HEADER]: (options?.headers?.[HEADER] ?? '') + flags };
  return [...args, { ...options, headers }];
}
