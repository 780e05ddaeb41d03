import { afterEach, expect, test, vi } from 'vitest';
import { config } from '@/base/config';
import { sentryAddBreadcrumb, sentryCaptureException, sentryInit } from './index';

afterEach(() => {
  config.SENTRY_DSN = '';
  vi.unstubAllGlobals();
});

test('an error that occurs before the library has loaded is reported, without secrets and touched texts', async () => {
  config.SENTRY_DSN = `https://${'0'.repeat(32)}@reports.test/1234567`;
  const fetch = vi.fn(async (_url: string, _init?: RequestInit) => new Response('{}'));
  vi.stubGlobal('fetch', fetch);
  vi.stubGlobal('addEventListener', vi.fn());
  vi.stubGlobal('removeEventListener', vi.fn());

  sentryInit();
  sentryAddBreadcrumb({ category: 'analytics', message: 'device.connected', data: { authToken: 'hidden' } });
  // On phones the library adds these itself. Their message contains the text that was touched.
  sentryAddBreadcrumb({ category: 'touch', message: 'hidden' });
  sentryCaptureException({
    error: new Error('No answer'),
    tags: { functionName: 'connectClient' },
    extra: { retry: 2, request: { headers: { Authorization: 'hidden' } } },
  });

  const bodies = () => fetch.mock.calls.map(([, init]) => String(init?.body)).join('\n');
  await vi.waitFor(() => expect(bodies()).toContain('No answer'));
  expect(bodies()).toContain('"functionName":"connectClient"');
  expect(bodies()).toContain('"retry":2');
  expect(bodies()).toContain('device.connected');
  expect(bodies()).not.toContain('hidden');
});
