import * as sdk from 'firebase/analytics';
import { expect, test, vi } from 'vitest';
import { config } from '@/base/config';
import { sentryCaptureException } from '@/platform/crashReporting';
import { appAnalytics } from '.';

vi.mock('@/platform/crashReporting', { spy: true });
vi.mock('firebase/analytics', () => ({ initializeAnalytics: vi.fn(() => 'service'), logEvent: vi.fn() }));

test('a service that failed to start is started again for the next event', async () => {
  config.WEB_APP = { appId: '1', projectId: 'p', measurementId: 'm' };
  const error = new Error('No network');
  vi.mocked(sdk.initializeAnalytics).mockImplementationOnce(() => {
    throw error;
  });
  await appAnalytics.analyticsLogEvent('login');
  expect(sentryCaptureException).toHaveBeenCalledExactlyOnceWith({
    error,
    tags: { functionName: 'Firebase.analyticsLogEvent' },
  });
  await appAnalytics.analyticsLogEvent('sign_up');
  expect(vi.mocked(sdk.logEvent).mock.calls).toEqual([['service', 'sign_up', undefined]]);
});
