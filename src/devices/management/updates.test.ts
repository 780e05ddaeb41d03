/*
 * Checks the grouping of hub settings and the errors made from the final status of a firmware
 * update.
 */
import { expect, test } from 'vitest';
import { getOtaError } from './otaError';
import { processUpdateSystemData } from './systemUpdate';

// `sleep_timeout` belongs to no group, so it has to stay at the top level.
test('a hub receives its settings in groups', () => {
  expect(
    processUpdateSystemData({ mute: 1, volume: 3, temp_unit: 0, ota_server_url: 'x', sleep_timeout: 5 }),
  ).toEqual({
    audio: { mute: 1, volume: 3 },
    config: { temp_unit: 0 },
    ota: { ota_server_url: 'x' },
    sleep_timeout: 5,
  });
});

// Without a code, as for 600 or a missing status, the message must not end with an "Error:" line.
test.each([
  [768, 'DIGEST_MISMATCH', 'Something went wrong.\nPlease try again.\n\nError: DIGEST_MISMATCH'],
  [600, '', 'Something went wrong.\nPlease try again.'],
  [undefined, '', 'Something went wrong.\nPlease try again.'],
])('a firmware update that ends with %s fails as "%s"', (status, code, message) => {
  expect(getOtaError(status)).toMatchObject({ code, message, translationKey: 'errors:device.unknown' });
});
