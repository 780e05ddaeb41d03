import { CommandAPIResponse } from '@/base/catalogue/hubCommands';
import { CLOUD_STATUS, WifiStatus } from '@/base/catalogue/statusCodes';
import { Errors, type PromiseError } from '@/base/errors';

/** These are how a network says that the password is wrong. */
const wrongPasswordReasons: readonly number[] = [
  WifiStatus.AUTH_EXPIRE,
  WifiStatus.ASSOC_EXPIRE,
  WifiStatus.HANDSHAKE_TIMEOUT_4WAY,
  WifiStatus.HANDSHAKE_TIMEOUT,
];

/** Why an appliance didn't get into a Wi-Fi; `reason` is what its network record gives. */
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

/** Why an appliance didn't reach the cloud, by its `cloud_status`. */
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

/** Why a command over Bluetooth failed, by the code of its response. */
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

/** Phones say in a text why they could not connect. */
const says = (error: unknown, part: string) =>
  typeof error === 'string' && error.toLowerCase().includes(part);

/** The phone holds a pairing that the appliance has forgotten. */
export const hasPairingError = (error: unknown): boolean => says(error, 'removed pairing');
/** An id that another phone gave: iPhones invent their own, and a backup brings them along to the next one. */
export const hasForeignId = (error: unknown): boolean =>
  says(error, 'could not find peripheral') || says(error, 'invalid peripheral uuid');
export const shouldRetryConnect = (error: unknown): boolean => says(error, 'connection error');

export function getPairingError(error: unknown): PromiseError | undefined {
  if (!hasPairingError(error)) return undefined;
  return Errors.ConnectionFailed({
    message:
      'Your device still remembers this appliance. Go to your settings and “forget” or remove this appliance under your Bluetooth settings. Then, try again.',
    translationKey: 'errors:bluetooth.pairedWithPreviousDevice',
  }).promiseError;
}
