import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { systemLog } from '@/base/log';
import { sentryCaptureException } from '@/platform/crashReporting';
import { type Simulator, startSimulator } from '../../../simulator/server';
import { RemoteConfigService } from './RemoteConfigService';
import type { RemoteConfigClient } from './types';

vi.mock('@/platform/crashReporting', { spy: true });
const warned = vi.spyOn(systemLog, 'warn').mockReturnValue();
vi.spyOn(systemLog, 'error').mockReturnValue();
vi.spyOn(systemLog, 'info').mockReturnValue();

let simulator: Simulator;

beforeEach(async () => {
  simulator = await startSimulator({ port: 0, database: ':memory:' });
});
afterEach(async () => {
  vi.clearAllMocks();
  await simulator.stop();
});

/** Returns the service of an app that has just started. */
async function startApp() {
  vi.resetModules();
  const { config } = await import('@/base/config');
  config.PHONE_WORLD_URL = `${simulator.url.replace('http', 'ws')}/phone`;
  const { remoteConfigService } = await import('./index');
  await remoteConfigService.init();
  return remoteConfigService;
}

const publish = (values: Record<string, string>) => simulator.control.phones.change('remoteConfig', values);
const reports = async () => {
  const { sentryCaptureException: report } = await import('@/platform/crashReporting');
  return vi.mocked(report).mock.calls.map(([{ extra, tags }]) => [extra?.key, tags?.functionName]);
};

const content = { title: 'New', slides: [{ body: 'Look' }] };
const announcement = { id: 'a1', translations: { en: content } };

test('a feature changes while the app runs, and keeps its default if the value is invalid', async () => {
  publish({ feature_social_auth: 'maybe' });
  const service = await startApp();
  expect(service.config.feature_social_auth).toBe(true);
  expect(await reports()).toContainEqual([
    'feature_social_auth',
    'RemoteConfigService.parseRemoteConfigValues',
  ]);

  const listener = vi.fn();
  const subscription = service.onChange(listener);
  publish({ feature_social_auth: 'false' });
  await vi.waitFor(() => expect(service.config.feature_social_auth).toBe(false));
  expect(listener).toHaveBeenLastCalledWith(service.config);
  subscription.remove();
  listener.mockClear();
  publish({ feature_social_auth: 'true' });
  await vi.waitFor(() => expect(service.config.feature_social_auth).toBe(true));
  expect(listener).not.toHaveBeenCalled();
});

const banner = (content: object) => ({ id: 'b1', translations: { en: content } });
const dismiss = { title: 'Bye', body: '' };

test.each([
  ['announcement_a', announcement, announcement],
  ['announcement_a', { ...announcement, translations: { en: { title: 'New', slides: [] } } }, undefined],
  ['announcement_a', { ...announcement, translations: { en: { slides: content.slides } } }, undefined],
  ['announcement_a', 'no JSON', undefined],
  ['cookControlBanner_b', banner({ action: { text: 'Shop', type: 'page', link: '/' } }), undefined],
  [
    'cookControlBanner_b',
    banner({ dismiss: { ...dismiss, dismissalDurationMs: '5000' } }),
    banner({ dismiss: { ...dismiss, dismissalDurationMs: 5000 } }),
  ],
  ['cookControlBanner_b', banner({ dismiss: { ...dismiss, dismissalDurationMs: 'soon' } }), undefined],
  ['cookControlBanner_b', { id: 'b1', translations: null }, undefined],
])('%s with the value %j is read as %j', async (key, value, expected) => {
  publish({ [key]: typeof value === 'string' ? value : JSON.stringify(value), other_key: '1' });
  const { config } = await startApp();
  expect(config[key as keyof typeof config]).toEqual(expected);
  expect(config).not.toHaveProperty('other_key');
  expect(await reports()).toHaveLength(expected ? 0 : 1);
});

test('an invalid value doesn’t replace the last valid one', async () => {
  publish({ announcement_a: JSON.stringify(announcement) });
  const service = await startApp();
  publish({ announcement_a: '{}', feature_new: 'true' });
  await vi.waitFor(() => expect(service.config).toHaveProperty('feature_new', true));
  expect(service.config).toHaveProperty('announcement_a', announcement);
});

test('without a network the defaults apply, and a lost update stream isn’t reported as an error', async () => {
  const client = {
    start: vi.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue(undefined),
    activate: vi.fn(),
    getAll: () => ({}),
    onUpdate: vi.fn<RemoteConfigClient['onUpdate']>(),
  };
  const defaults = { feature_social_auth: true, feature_oven_start_live_activity: false };
  const service = new RemoteConfigService([], defaults, async () => client);
  await service.init();
  expect(service.initialized).toBe(false);
  expect(service.config).toEqual(defaults);
  expect(client.onUpdate).not.toHaveBeenCalled();
  expect(sentryCaptureException).toHaveBeenCalledExactlyOnceWith({
    error: new Error('offline'),
    tags: { functionName: 'RemoteConfigService.init' },
  });

  await service.init();
  const [observer] = client.onUpdate.mock.lastCall ?? [];
  observer?.error({ code: 'remoteconfig/stream-error' });
  observer?.error({ code: 'config_update_stream_error' });
  expect(sentryCaptureException).toHaveBeenCalledOnce();
  observer?.error({ code: 'config_update_unavailable' });
  expect(sentryCaptureException).toHaveBeenCalledTimes(2);
  expect(warned).not.toHaveBeenCalled();
});
