/*
 * Checks how the app's own request and the session reported by the service combine into one
 * outcome. Each row gives a description, the request, the session and the expected end, where
 * undefined means that the outcome is still open.
 */
import { expect, test } from 'vitest';
import { Errors } from '@/base/errors';
import { getUpdateOutcome } from './updateAttempt';

const begunAt = Date.UTC(2026, 0, 1, 12);
/**
 * Only two minutes before `begunAt`, so within the clock tolerance that the four-minute row needs.
 * Sessions with this start are therefore rejected because they equal `startedBefore`, not because
 * of their age.
 */
const startedBefore = '2026-01-01T11:58:00.000Z';
const attempt = { begunAt, startedBefore };
const idle = { data: null, error: null };
const failed = { data: null, error: Errors.RequestTimedOut().promiseError };
const now = '2026-01-01T12:00:03.000Z';

// Yesterday's success covers the opposite case: its start differs from `startedBefore`, so only
// its age of 24 hours rules it out. The row with a reset record has no start at all.
test.each([
  ['nothing is known yet', idle, undefined, undefined],
  ['the appliance is updating', idle, { ota_status: 1, started_at: now }, undefined],
  ['the app has received the result', { data: true, error: null }, undefined, 'success'],
  ['the service reports a success', idle, { ota_status: 0, started_at: now }, 'success'],
  [
    'the service reports a success, and the phone’s clock is 4 minutes ahead',
    idle,
    { ota_status: 0, started_at: begunAt - 240_000 },
    'success',
  ],
  [
    'the app lost the connection, but the update succeeded',
    failed,
    { ota_status: 0, started_at: now },
    'success',
  ],
  ['the app lost the connection during the update', failed, { ota_status: 1, started_at: now }, 'failure'],
  ['the service reports a failure', idle, { ota_status: -1, started_at: now }, 'failure'],
  [
    'the service reports the success of the previous update',
    idle,
    { ota_status: 0, started_at: startedBefore },
    undefined,
  ],
  [
    'the service reports the failure of the previous update',
    idle,
    { ota_status: -1, started_at: startedBefore },
    undefined,
  ],
  [
    "the service reports yesterday's success",
    idle,
    { ota_status: 0, started_at: '2025-12-31T12:00:00Z' },
    undefined,
  ],
  [
    'the update failed, and the service only reports the previous success',
    failed,
    { ota_status: 0, started_at: startedBefore },
    'failure',
  ],
  ['the service’s record was only reset', idle, { ota_status: 0 }, undefined],
])('the outcome of an update is right if %s', (_, request, session, end) => {
  expect(getUpdateOutcome({ request, session, attempt })).toBe(end);
});
