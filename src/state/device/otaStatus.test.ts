/*
 * Checks which update status is shown, and until when, shortly before and after the timeout, for
 * updates that run, have ended or couldn't be sent.
 */
import { expect, test } from 'vitest';
import { FIRMWARE_UPDATE_TIMEOUT, OtaStatus } from '@/base/catalogue/statusCodes';
import { getOtaStatus } from './otaStatus';

const { LOADING, SUCCESS, FAILED_SEND_COMMAND } = OtaStatus;
const START = Date.parse('2024-05-01T12:00:00Z');
const END = START + FIRMWARE_UPDATE_TIMEOUT;
const started_at = new Date(START).toISOString();

// Each row holds the title, session, failure, seconds since the start and expected answer. The 299
// and 301 second rows lie on either side of the timeout, so changing FIRMWARE_UPDATE_TIMEOUT means
// changing them too.
test.each([
  ['runs', { is_new: true, ota_status: LOADING }, undefined, 299, { status: LOADING, until: END }],
  ['never ended', { is_new: true, ota_status: LOADING }, undefined, 301, { status: null }],
  ['has ended', { is_new: true, ota_status: SUCCESS }, undefined, 301, { status: SUCCESS }],
  ['is an old one', { is_new: false, ota_status: SUCCESS }, undefined, 1, { status: null }],
  [
    'has just failed to be sent',
    undefined,
    FAILED_SEND_COMMAND,
    299,
    { status: FAILED_SEND_COMMAND, until: END },
  ],
  ['failed to be sent some time ago', undefined, FAILED_SEND_COMMAND, 301, { status: null }],
])('the status of an update that %s', (_, session, failure, seconds, expected) => {
  const now = START + seconds * 1000;
  const answer = getOtaStatus({
    session: session && { ...session, started_at },
    failure: failure && { ota_status: failure, started_at },
    now,
  });
  expect(answer).toEqual(expected);
});
