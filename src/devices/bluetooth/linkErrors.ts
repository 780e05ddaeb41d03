import { CommandAPIResponse } from '@/base/catalogue/hubCommands';
import { CLOUD_STATUS, WifiStatus } from '@/base/catalogue/statusCodes';
import { Errors, type PromiseError } from '@/base/errors';

/** Reasons for a failed connection that mean a wrong Wi-Fi password. */
const wrongPasswordReasons: readonly number[] = [
  WifiStatus.AUTH_EXPIRE,
  WifiStatus.ASSOC_EXPIRE,
  WifiStatus.HANDSHAKE_TIMEOUT_4WAY,
  WifiStatus.HANDSHAKE_TIMEOUT,
];

/** Returns why an appliance didn't join a Wi-Fi network. `reason` comes from the appliance's network record. */
export function getWifiError(reason: number | undefined, isTimedOut?: boolean): PromiseError {
  if (isTimedOut) return Errors.RequestTimedOut().promiseError;
  if (reason === WifiStatus.NO_AP_FOUND) {
    return Errors.ConnectionFailed({
      code: reason,
      message: 'Network not found. Check its name, or move the appliance closer to your router.',
      translationKey: 'errors:wifi.networkNotFound',
    }).promiseError;
  }
  if (reason === undefined || !wrongPasswordReasons.includes(reason)) return Errors.Unknown().promiseError;
  return Errors.ConnectionFailed({
    code: reason,
    message: 'Incorrect Password. Please try again!',
    translationKey: 'errors:wifi.incorrectPassword',
  }).promiseError;
}

/** Returns why an appliance didn't connect to the cloud, by its `cloud_status`. */
export function getCloudError(status: number | undefined, isTimedOut?: boolean): PromiseError {
  if (isTimedOut) return Errors.RequestTimedOut().promiseError;
  if (status === CLOUD_STATUS.NETWORK_ERR_NET_UNKNOWN_HOST) {
    return Errors.ConnectionFailed({
      code: status,
      message: 'Not connected to internet. Please try again!',
      translationKey: 'errors:device.cloudConnectionFailed',
    }).promiseError;
  }
  return Errors.Unknown({
    ...(status !== undefined && { code: status }),
    message: `Something went wrong, please try again.\nCloud status: ${status || 'N/A'}`,
    translationKey: 'errors:device.unknownCloudStatus',
    translationVariables: { cloudStatus: status || 'N/A' },
  }).promiseError;
}

const { FAIL, ERR_INVALID_COMMAND, ...otherResponses } = CommandAPIResponse;

export function getCommandError({
  responseCode,
  timeout,
}: {
  responseCode?: number;
  timeout?: boolean;
}): PromiseError {
  if (timeout) return Errors.RequestTimedOut().promiseError;
  if (responseCode === FAIL) {
    return Errors.Command.Failed({
      message: 'Not connected to internet. Please try again!',
      translationKey: 'errors:device.cloudConnectionFailed',
    }).promiseError;
  }
  if (responseCode === ERR_INVALID_COMMAND) return Errors.Command.InvalidCommand().promiseError;
  const [name] = Object.entries(otherResponses).find(([, code]) => code === responseCode) ?? [];
  if (!name) return Errors.Unknown().promiseError;
  return Errors.Command.Failed({
    code: name,
    message: 'Failed to send command, please try again!',
    translationKey: 'errors:command.failedToSendCommand',
  }).promiseError;
}

/** Whether a phone's error contains this text. Phones report as plain text why they couldn't connect. */
const containsText = (error: unknown, part: string) =>
  typeof error === 'string' && error.toLowerCase().includes(part);

/** Whether the phone still has a pairing that the appliance has forgotten. */
export const hasPairingError = (error: unknown): boolean => containsText(error, 'removed pairing');
/**
 * Whether the peripheral's ID comes from another phone. iPhones create their own IDs, and a backup copies them to the
 * next phone.
 */
export const hasForeignId = (error: unknown): boolean =>
  containsText(error, 'could not find peripheral') || containsText(error, 'invalid peripheral uuid');
export const shouldRetryConnect = (error: unknown): boolean => containsText(error, 'connection error');

export function getPairingError(error: unknown): PromiseError | undefined {
  if (!hasPairingError(error)) return undefined;
  return Errors.ConnectionFailed({
    message:
      'Your device still remembers this appliance. Go to your settings and “forget” or remove this appliance under your Bluetooth settings. Then, try again.',
    translationKey: 'errors:bluetooth.pairedWithPreviousDevice',
  }).promiseError;
}
