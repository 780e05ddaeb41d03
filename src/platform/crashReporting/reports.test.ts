import { afterEach, expect, test, vi } from 'vitest';
import { config } from '@/base/config';
import { Errors } from '@/base/errors';
import { removeSecrets } from './privacy';
import { createCrashReporter } from './reports';

const client = {
  setUser: vi.fn(),
  captureException: vi.fn(),
  captureMessage: vi.fn(),
  addBreadcrumb: vi.fn(),
  startInactiveSpan: vi.fn(),
};
const reports = createCrashReporter(client);
const { ENV } = config;
afterEach(() => {
  config.ENV = ENV;
  vi.clearAllMocks();
});

test.each([
  ['DEV', { user_id: 'u1', email: 'a@b.c' }, [[{ id: 'u1', email: 'a@b.c' }]]],
  ['PROD', { user_id: 'u1', email: 'a@b.c' }, [[{ id: 'u1' }]]],
  ['DEV', { email: 'a@b.c' }, [[null]]],
  ['DEV', null, [[null]]],
] as const)('in %s the user %j is reported as %j', (stage, user, expectedCalls) => {
  config.ENV = stage;
  reports.sentrySetUser(user);
  expect(client.setUser.mock.calls).toEqual(expectedCalls);
});

test.each([
  [new TypeError('gone'), 'gone'],
  [{ message: 42 }, '42'],
  ['a text', 'unexpected'],
  [undefined, 'unexpected'],
])('%o is reported as "%s"', (error, message) => {
  const tags = { functionName: 'test' };
  reports.sentryCaptureException({ error, tags });
  const [reported, details] = client.captureException.mock.lastCall ?? [];
  expect(reported).toBeInstanceOf(Error);
  expect(reported.message).toBe(message);
  expect(details).toEqual({ tags });
});

test('each report of a predefined error has its own error object', () => {
  for (const _ of [1, 2])
    reports.sentryCaptureException({ error: Errors.Forbidden, tags: { functionName: 'test' } });
  const [first, second] = client.captureException.mock.calls.map(([error]) => error);
  expect(first).toMatchObject({ name: 'AppError', message: 'Forbidden', code: 'Forbidden' });
  expect(first).not.toBe(second);
});

test('a span ends with the error of its work, and without the library nothing happens', () => {
  const span = { setStatus: vi.fn(), end: vi.fn() };
  client.startInactiveSpan.mockReturnValueOnce(span);
  reports.finishSpan(reports.startSpan({ op: 'a', name: 'b' }), Errors.RequestTimedOut);
  expect(span.setStatus.mock.calls).toEqual([[{ code: 2, message: 'Request timed out' }]]);
  expect(span.end).toHaveBeenCalledOnce();
  expect(() => reports.finishSpan(undefined)).not.toThrow();
});

test('secrets are removed from a report, however deeply they are nested', () => {
  const cyclic: Record<string, unknown> = { id: 1 };
  cyclic.self = cyclic;
  const sent = removeSecrets({
    deviceId: 'd1',
    isTokenExpired: true,
    accessToken: 'abc',
    config: { headers: { Authorization: 'Bearer abc' }, url: 'https://api.test/json?key=abc#x' },
    list: [
      { password: 'abc' },
      { network: { ssid: 'Home', pwd: 'abc' } },
      'GET https://api.test/a?key=abc failed',
    ],
    upload: { 'http.query': '?signature=abc' },
    cyclic,
  });
  expect(JSON.stringify(sent)).not.toContain('abc');
  expect(sent).toMatchObject({
    deviceId: 'd1',
    isTokenExpired: true,
    config: { url: 'https://api.test/json' },
    list: [{}, { network: { ssid: 'Home' } }, 'GET https://api.test/a failed'],
  });
});
