import { getClient } from '@sentry/browser';
import { vi } from 'vitest';
import { config } from '@/base/config';
import { sentryInit } from '@/platform/crashReporting';

/** Starts crash reporting like the app does, and records what the library would send. */
export async function recordCrashReports() {
  config.SENTRY_DSN = 'https://key@localhost/1';
  sentryInit();
  const client = await vi.waitUntil(getClient);
  const capture = vi.spyOn(client, 'captureException').mockReturnValue('');
  return {
    forget: () => void capture.mockClear(),
    getReports: () => capture.mock.calls.map(([error, hint]) => ({ error, ...Object(hint?.captureContext) })),
  };
}
