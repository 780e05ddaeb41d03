import { config } from '@/base/config';
import { isDeepEqual } from '@/base/isDeepEqual';
import { onPhoneEvent, readPhoneWorld } from '@/platform/phoneWorld';
import { getWebServices } from '@/platform/webServices';
import { createFirebaseClient } from './firebaseClient';
import type { RemoteConfigClient } from './types';

/** Takes the simulator's values where the page has no registration. */
function createSimulatedClient(): RemoteConfigClient {
  let fetched: Record<string, string> = {};
  let active: Record<string, string> = {};
  return {
    async start(defaults) {
      fetched = (await readPhoneWorld('remoteConfig')) ?? {};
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
        // The world also says what has held since the start.
        if (isDeepEqual(values, fetched)) return;
        fetched = values;
        next();
      }),
  };
}

export async function connect(): Promise<RemoteConfigClient> {
  if (!config.WEB_APP.appId) return createSimulatedClient();
  const [app, library] = await Promise.all([getWebServices(), import('firebase/remote-config')]);
  return createFirebaseClient(library, library.getRemoteConfig(app));
}
