import { config } from '@/base/config';
import { isDeepEqual } from '@/base/isDeepEqual';
import { getFirebaseWebApp } from '@/platform/firebaseWebApp';
import { getSimulatorValue, onPhoneEvent } from '@/platform/phoneWorld';
import { createFirebaseClient } from './firebaseClient';
import type { RemoteConfigClient } from './types';

/**
 * Returns a client that provides the simulator's values. Used by pages that aren't registered with the configuration
 * service.
 */
function createSimulatedClient(): RemoteConfigClient {
  let fetched: Record<string, string> = {};
  let active: Record<string, string> = {};
  return {
    async start(defaults) {
      fetched = (await getSimulatorValue('remoteConfig')) ?? {};
      active = {
        ...Object.fromEntries(Object.entries(defaults).map(([key, value]) => [key, String(value)])),
        ...fetched,
      };
    },
    async activate() {
      active = { ...active, ...fetched };
    },
    getAll: () => active,
    onUpdate: ({ next }) =>
      void onPhoneEvent('remoteConfig', (values) => {
        // Ignore values that were already valid at the start, because the simulator sends them again.
        if (isDeepEqual(values, fetched)) return;
        fetched = values;
        next();
      }),
  };
}

export async function connect(): Promise<RemoteConfigClient> {
  if (!config.WEB_APP.appId) return createSimulatedClient();
  const [app, library] = await Promise.all([getFirebaseWebApp(), import('firebase/remote-config')]);
  return createFirebaseClient(library, library.getRemoteConfig(app));
}
