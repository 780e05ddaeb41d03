import { config } from '@/base/config';
import { whenIdle } from '@/base/whenIdle';
import { getWebServices } from '@/platform/webServices';
import { createAppAnalytics } from './calls';
import type { AppAnalyticsClient } from './types';

async function connect(): Promise<AppAnalyticsClient> {
  const [app, sdk] = await Promise.all([getWebServices(), import('firebase/analytics')]);
  const analytics = sdk.initializeAnalytics(app);
  return {
    logEvent: async (name, parameters) => sdk.logEvent(analytics, name, parameters),
    logScreenView: async (screen) =>
      sdk.logEvent(analytics, 'screen_view', { firebase_screen: screen, firebase_screen_class: screen }),
    setUserId: async (id) => sdk.setUserId(analytics, id),
    setUserProperty: async (name, value) => sdk.setUserProperties(analytics, { [name]: value }),
  };
}

/** Where the page has no registration: tells the simulator, or nobody. */
function standIn(): AppAnalyticsClient {
  async function send(path: string, body: object) {
    const url = config.APP_ANALYTICS_SIMULATOR_URL;
    if (!url) return;
    // The press that it tells of may open a page.
    await new Promise<void>((resolve) => void whenIdle(resolve));
    const headers = { 'Content-Type': 'application/json' };
    const response = await fetch(url + path, { method: 'POST', headers, body: JSON.stringify(body) });
    if (!response.ok) throw new Error(`The simulator answered ${response.status}`);
  }
  // One after the other, so that they arrive in the order in which they happened.
  let last = Promise.resolve();
  const tell = (path: string, body: object) => {
    last = last.catch(() => {}).then(() => send(path, body));
    return last;
  };
  return {
    logEvent: (name, params) => tell('/events', { name, params }),
    logScreenView: (screen) =>
      tell('/events', { name: 'screen_view', params: { screen_name: screen, screen_class: screen } }),
    setUserId: (id) => tell('/user', { id: id ?? '' }),
    setUserProperty: (name, value) => tell('/user', { properties: { [name]: value } }),
  };
}

let client: Promise<AppAnalyticsClient> | undefined;

function getClient() {
  client ??= (config.WEB_APP.appId ? connect() : Promise.resolve(standIn())).catch((error) => {
    // The network may be back for the next event.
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
