import { config } from '@/base/config';
import { whenIdle } from '@/base/whenIdle';
import { getFirebaseWebApp } from '@/platform/firebaseWebApp';
import { createAppAnalytics } from './calls';
import type { AppAnalyticsClient } from './types';

async function connect(): Promise<AppAnalyticsClient> {
  const [app, sdk] = await Promise.all([getFirebaseWebApp(), import('firebase/analytics')]);
  const analytics = sdk.initializeAnalytics(app);
  return {
    logEvent: async (name, parameters) => sdk.logEvent(analytics, name, parameters),
    logScreenView: async (screen) =>
      sdk.logEvent(analytics, 'screen_view', { firebase_screen: screen, firebase_screen_class: screen }),
    setUserId: async (id) => sdk.setUserId(analytics, id),
    setUserProperty: async (name, value) => sdk.setUserProperties(analytics, { [name]: value }),
  };
}

/**
 * Returns a client for pages that aren't registered with the analytics service. The client sends everything to the
 * simulator, if there is one.
 */
function createSimulatorClient(): AppAnalyticsClient {
  async function send(path: string, body: object) {
    const url = config.APP_ANALYTICS_SIMULATOR_URL;
    if (!url) return;
    // Wait until the browser is idle, because the logged press may be opening a page.
    await new Promise<void>((resolve) => void whenIdle(resolve));
    const headers = { 'Content-Type': 'application/json' };
    const response = await fetch(url + path, { method: 'POST', headers, body: JSON.stringify(body) });
    if (!response.ok) throw new Error(`The simulator responded with status ${response.status}`);
  }
  // The last request. Each request waits for the one before, so that they arrive in order.
  let last = Promise.resolve();
  const sendInOrder = (path: string, body: object) => {
    last = last.catch(() => {}).then(() => send(path, body));
    return last;
  };
  return {
    logEvent: (name, params) => sendInOrder('/events', { name, params }),
    logScreenView: (screen) =>
      sendInOrder('/events', { name: 'screen_view', params: { screen_name: screen, screen_class: screen } }),
    setUserId: (id) => sendInOrder('/user', { id: id ?? '' }),
    setUserProperty: (name, value) => sendInOrder('/user', { properties: { [name]: value } }),
  };
}

let client: Promise<AppAnalyticsClient> | undefined;

function getClient() {
  client ??= (config.WEB_APP.appId ? connect() : Promise.resolve(createSimulatorClient())).catch((error) => {
    // Connect again for the next event, because the network may be back by then.
    client = undefined;
    throw error;
  });
  return client;
}

export const appAnalytics = createAppAnalytics({
  logEvent: async (name, parameters) => (await getClient()).logEvent(name, parameters),
  logScreenView: async (screen) => (await getClient()).logScreenView(screen),
  setUserId: async (id) => (await getClient()).setUserId(id),
  setUserProperty: async (name, value) => (await getClient()).setUserProperty(name, value),
});
