import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { config } from '@/base/config';
import { analyticsLog } from '@/base/log';
import {
  logClick,
  logEvent,
  provideAnalyticsSink,
  removeUtmTags,
  setUserAttribute,
} from '@/platform/analytics';
import { sentryAddBreadcrumb, sentryCaptureException } from '@/platform/crashReporting';
import { startTestStore } from '@/testing/testStore';
import { type Simulator, startSimulator } from '../../../simulator/server';
import { setEndpointAttributes, setEndpointData } from './endpointProfile';
import { analyticsServices, getAttributesAndMetrics, getFirebaseParams } from './services';

vi.mock('@/platform/crashReporting', { spy: true });
const logged = vi.spyOn(analyticsLog, 'error').mockReturnValue();
const logInfo = vi.spyOn(analyticsLog, 'info').mockReturnValue();

const before = { ...config };
let simulator: Simulator;

beforeEach(async () => {
  // Let the time continue. Node.js manages its connections with these timers, and would wait seconds for a free one.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  // Run idle tasks immediately, because this test shows no page.
  vi.stubGlobal('requestIdleCallback', (task: () => void) => task());
  simulator = await startSimulator({ port: 0, database: ':memory:' });
  config.APP_ANALYTICS_SIMULATOR_URL = `${simulator.url}/analytics/app`;
  config.PRODUCT_ANALYTICS_ENDPOINT = `${simulator.url}/analytics/product`;
  config.IP_API = `${simulator.url}/location/json`;
  config.IP_API_KEY = 'hidden';
});

afterEach(async () => {
  Object.assign(config, before);
  vi.clearAllMocks();
  vi.useRealTimers();
  await simulator.stop();
});

const getSentBodies = (path: string) =>
  simulator.control.getRequests(`/analytics/${path}`).map(({ body }) => JSON.parse(body));
const signIn = () =>
  startTestStore({ state: { Auth: { user: { user_id: 'u1' } }, App: { theme: 'light' } } });

test.each([
  ['a text', 'short', 'short', undefined],
  // This text is also truncated: as JSON it has two quotation marks more, and so exceeds the limit of 200 characters.
  ['a text of 199 characters', 'x'.repeat(199), 'x'.repeat(199), 'true'],
  ['a text of 250 characters', 'x'.repeat(250), 'x'.repeat(200), 'true'],
  ['null', null, 'null', undefined],
  ['a list', ['a', 1], '["a",1]', undefined],
  ['nothing', undefined, undefined, undefined],
])('%s is converted for product analytics', (_kind, value, text, is_truncated) => {
  const { attributes, metrics } = getAttributesAndMetrics({ value, isOn: true, count: 2 });
  expect(attributes).toEqual({ value: text, is_truncated });
  expect(metrics).toEqual({ isOn: 1, count: 2 });
});

test.each([
  ['scale_connected', { context: 'recipe', unit: 'gr' }, { type: 'recipe' }],
  ['ota_update_failed', { screen_name: '', error: 'lost' }, { screen_location: '' }],
  ['ota_update', { is_first_time: 1 }, { is_first_time: 1 }],
  ['device_scale_tare', { context: 'recipe' }, { context: 'recipe' }],
  ['ota_update', undefined, undefined],
])('of the event %s with %j, app analytics receives only %j', (firebaseName, params, sent) => {
  expect(getFirebaseParams({ firebaseName, params })).toEqual(sent);
});

test('earlier events reach the services in order, and crash reports include every event', async () => {
  signIn();
  logEvent('user.account.log_in_success');
  logEvent('recipe_click', { recipe_id: 'r1' }, 'firebase-only');
  logClick('Presets', { screen_name: 'TimesTemps', component_index: 1 }, 'aws-pinpoint-only');
  provideAnalyticsSink(analyticsServices);
  await logEvent('device.scale.used', { context: 'recipe', weight: 12 });
  await vi.advanceTimersByTimeAsync(1000);

  const events = () => getSentBodies('product').flatMap((body) => body.events ?? []);
  await vi.waitFor(() => expect(events()).toHaveLength(3));
  expect(events()).toMatchObject([
    { name: 'user.account.log_in_success', attributes: {}, metrics: {} },
    { name: 'general.click', attributes: { screen_name: 'TimesTemps' }, metrics: { component_index: 1 } },
    { name: 'device.scale.used', attributes: { context: 'recipe' }, metrics: { weight: 12 } },
  ]);
  expect(getSentBodies('app/events')).toEqual([
    { name: 'login' },
    { name: 'recipe_click', params: { recipe_id: 'r1' } },
    { name: 'scale_connected', params: { type: 'recipe' } },
  ]);
  expect(sentryAddBreadcrumb).toHaveBeenCalledTimes(4);
  expect(sentryAddBreadcrumb).toHaveBeenLastCalledWith({
    category: 'analytics',
    type: 'system',
    level: 'info',
    message: 'device.scale.used',
    data: { context: 'recipe', weight: 12 },
  });
});

test('a failing service is reported, and the code that logged the event continues', async () => {
  provideAnalyticsSink(analyticsServices);
  simulator.control.switches.add({ path: '/analytics', status: 500 });
  await logEvent('help.search', { term: 'probe' });
  expect(sentryCaptureException).toHaveBeenCalledExactlyOnceWith({
    error: new Error('The simulator responded with status 500'),
    tags: { functionName: 'Firebase.analyticsLogEvent' },
  });
  await vi.advanceTimersByTimeAsync(1000);
  await vi.waitFor(() =>
    expect(logged).toHaveBeenCalledWith('recordEvent error', {
      status: 500,
      message: 'The service responded with status 500',
    }),
  );
});

test('simultaneous changes are sent as one update of the profile', async () => {
  signIn();
  provideAnalyticsSink(analyticsServices);
  setUserAttribute('temperature_unit', 'celsius');
  setUserAttribute('temperature_unit', 'fahrenheit');
  removeUtmTags();
  await setEndpointData('somebody else');
  setEndpointAttributes('critical_alerts', true);
  await vi.advanceTimersByTimeAsync(1000);

  await vi.waitFor(() => expect(getSentBodies('product')).toHaveLength(1));
  expect(getSentBodies('product')[0]).toMatchObject({
    userId: 'u1',
    userProfile: {
      customProperties: { app_theme: ['light'], push_notifications: ['false'], critical_alerts: ['true'] },
      demographic: { platform: 'Web', timezone: 'America/New_York' },
      location: { city: 'Burlington', country: 'US', postalCode: '05401' },
    },
    options: {
      userAttributes: { temperature_unit: ['fahrenheit'], source: [''], medium: [''], campaign: [''] },
    },
  });
  expect(getSentBodies('product')[0].userProfile.demographic).not.toHaveProperty('uniqueId');
});

test('while no user is signed in, changes are dropped', async () => {
  startTestStore();
  setEndpointAttributes('app_theme', 'light');
  await vi.advanceTimersByTimeAsync(1000);
  expect(logInfo).toHaveBeenCalledWith('Analytics.updateEndpoint skipped - user not logged in');
  expect(getSentBodies('product')).toEqual([]);
});

test('a failed location lookup only omits the place; updates are retried once; no key is logged', async () => {
  signIn();
  simulator.control.switches.add({ path: '/location', status: 403, times: 1 });
  simulator.control.switches.add({ path: '/analytics', status: 500 });
  await setEndpointData('u1');
  await vi.advanceTimersByTimeAsync(1000);
  await vi.waitFor(() => expect(getSentBodies('product')).toHaveLength(1));
  await vi.advanceTimersByTimeAsync(5000);
  await vi.waitFor(() => expect(logged).toHaveBeenCalledTimes(2));

  expect(getSentBodies('product')).toHaveLength(2);
  expect(getSentBodies('product')[1].userProfile).toMatchObject({ location: {} });
  expect(logged.mock.calls).toEqual([
    ['error retrieving IP info', { status: 403, message: 'The service responded with status 403' }],
    ['batchUpdateEndpointProcessor error', { status: 500, message: 'The service responded with status 500' }],
  ]);

  simulator.control.switches.add({ path: '/location', silence: 'hang' });
  const profile = setEndpointData('u1');
  await vi.advanceTimersByTimeAsync(3000);
  await profile;
  expect(JSON.stringify(logged.mock.calls)).not.toContain('hidden');
});
