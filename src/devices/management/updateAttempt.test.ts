import { expect, test } from 'vitest';
import { Errors } from '@/base/errors';
import { getUpdateEnd } from './updateAttempt';

const begunAt = Date.UTC(2026, 0, 1, 12);
const startedBefore = '2026-01-01T11:58:00.000Z';
const attempt = { begunAt, startedBefore };
const idle = { data: null, error: null };
const failed = { data: null, error: Errors.RequestTimedOut().promiseError };
const now = '2026-01-01T12:00:03.000Z';

test.each([
  ['nothing is known yet', idle, undefined, undefined],
  ['the appliance is at it', idle, { ota_status: 1, started_at: now }, undefined],
  ['the app has heard the end', { data: true, error: null }, undefined, 'success'],
  ['the service has', idle, { ota_status: 0, started_at: now }, 'success'],
  [
    'the service has, by a phone that is 4 minutes ahead',
    idle,
    { ota_status: 0, started_at: begunAt - 240_000 },
    'success',
  ],
  ['the app lost the appliance, which went on', failed, { ota_status: 0, started_at: now }, 'success'],
  ['the app lost the appliance', failed, { ota_status: 1, started_at: now }, 'failure'],
  ['the service tells of a failure', idle, { ota_status: -1, started_at: now }, 'failure'],
  ['the service tells of the last success', idle, { ota_status: 0, started_at: startedBefore }, undefined],
  ['the service tells of the last failure', idle, { ota_status: -1, started_at: startedBefore }, undefined],
  [
    "the service tells of yesterday's success",
    idle,
    { ota_status: 0, started_at: '2025-12-31T12:00:00Z' },
    undefined,
  ],
  [
    'the last success is all there is after a failure',
    failed,
    { ota_status: 0, started_at: startedBefore },
    'failure',
  ],
  ['the session was only reset', idle, { ota_status: 0 }, undefined],
])('an update: %s', (_, request, session, end) => {
  expect(getUpdateEnd({ request, session, attempt })).toBe(end);
});
