/*
 * Checks which code and text the app derives from the numbers a hub reports and from the messages
 * of the phone's Bluetooth. The table calls the functions while it is being built, so a row holds
 * the finished error, followed by the expected code and translation key.
 */
import { expect, test } from 'vitest';
import {
  getCloudError,
  getCommandError,
  getPairingError,
  getWifiError,
  hasPairingError,
  shouldRetryConnect,
} from './linkErrors';

// A timeout takes precedence over the number: 204 alone means a wrong password, but with `true` it
// becomes 'request-timed-out'. An unlisted Wi-Fi number turns into 'unknown', while the cloud
// status -7 keeps its number.
test.each([
  [getWifiError(204), 204, 'errors:wifi.incorrectPassword'],
  [getWifiError(201), 201, 'errors:wifi.networkNotFound'],
  [getWifiError(203), 'unknown', 'errors:unknown'],
  [getWifiError(204, true), 'request-timed-out', 'errors:requestTimedOut'],
  [getCloudError(-23), -23, 'errors:device.cloudConnectionFailed'],
  [getCloudError(-7), -7, 'errors:device.unknownCloudStatus'],
  [getCloudError(1, true), 'request-timed-out', 'errors:requestTimedOut'],
  [getCommandError({ responseCode: -1 }), 'command/failed', 'errors:device.cloudConnectionFailed'],
  [getCommandError({ responseCode: -2 }), 'command/invalid-command', 'errors:command.invalidCommand'],
  [getCommandError({ responseCode: -5 }), 'ERR_DIGEST', 'errors:command.failedToSendCommand'],
  [getCommandError({ responseCode: -99 }), 'unknown', 'errors:unknown'],
  [getCommandError({ responseCode: -5, timeout: true }), 'request-timed-out', 'errors:requestTimedOut'],
])('an error has the right code and text: %j', (error, code, translationKey) => {
  expect(error).toMatchObject({ code, translationKey });
});

test('the cloud status 0 is shown as N/A', () => {
  expect(getCloudError(0).translationVariables).toEqual({ cloudStatus: 'N/A' });
});

test('only errors that the phone reports as text reveal why it couldn’t connect', () => {
  const pairingError = 'Peer Removed Pairing information';
  // The same words inside an Error object aren't recognised.
  expect([hasPairingError(pairingError), hasPairingError(new Error(pairingError))]).toEqual([true, false]);
  expect(getPairingError(pairingError)?.translationKey).toBe('errors:bluetooth.pairedWithPreviousDevice');
  expect([shouldRetryConnect('Connection Error: 133'), shouldRetryConnect('Busy')]).toEqual([true, false]);
});
