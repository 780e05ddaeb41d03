import { createAction, prepareAutoBatched } from '@reduxjs/toolkit';
import type { PromiseError } from '@/base/errors';
import type { DeviceRecord } from '@/state/device/types';
import type { ExclusionState } from './exclusion';
import type { CloudCommandStatus, CloudMessage, WifiSliceState } from './types';

interface ConnectOptions {
  isFirstLaunch?: boolean;
  isRetry?: boolean;
  forceRefreshToken?: boolean;
  shouldUpdateEndpoint?: boolean;
}

interface CloudCommand {
  deviceId: string;
  /** Contains `updates` and `values` for version "v1", otherwise `command`, `requestId` and `data`. */
  payload: Record<string, unknown>;
  version: 'v1' | 'v2' | 'v3';
  isRetry?: boolean;
}

/**
 * Most of these actions don't change the state: they start the workers of the cloud connection, or report their
 * outcomes.
 */
export const wifiActionCreators = {
  setWifiState: createAction<Partial<WifiSliceState>>('WIFI_SET_STATE'),
  handlePubSubUpdate: createAction('WIFI_HANDLE_PUBSUB_UPDATE', prepareAutoBatched<CloudMessage>()),
  /**
   * An appliance has sent a message through the cloud. Workers that wait for a response or a state take this action.
   * The payload is decoded.
   */
  notify: createAction(
    'WIFI_NOTIFY',
    prepareAutoBatched<{ deviceId: string; device?: DeviceRecord; status?: CloudCommandStatus }>(),
  ),
  connectClient: createAction<ConnectOptions | undefined>('WIFI_CONNECT_CLIENT'),
  connectClientSuccess: createAction('WIFI_CONNECT_CLIENT_SUCCESS'),
  connectClientFailed: createAction<PromiseError>('WIFI_CONNECT_CLIENT_FAILED'),
  /** The app has received its own ping from the cloud, so the connection works. */
  pubSubSuccess: createAction<true>('WIFI_PUB_SUB_SUCCESS'),
  pubSubFailed: createAction<PromiseError>('WIFI_PUB_SUB_FAILED'),
  checkAllDevicesStatus: createAction('WIFI_CHECK_ALL_DEVICES_STATUS'),
  checkAllDevicesStatusSuccess: createAction('WIFI_CHECK_ALL_DEVICES_STATUS_SUCCESS'),
  checkAllDevicesStatusFailed: createAction<PromiseError>('WIFI_CHECK_ALL_DEVICES_STATUS_FAILED'),
  /** The payload is the device id itself. */
  subscribeDevice: createAction<string>('WIFI_SUBSCRIBE_DEVICE'),
  unsubscribeDevice: createAction<string>('WIFI_UNSUBSCRIBE_DEVICE'),
  publish: createAction<CloudCommand>('WIFI_PUBLISH'),
  /**
   * A command couldn't be sent. The command's outcome doesn't show this: it is the same failure as when an appliance
   * doesn't respond.
   */
  publishFailed: createAction<{ deviceId: string; requestId: unknown }>('WIFI_PUBLISH_FAILED'),
  /** Checks the cloud connection and restores it if it is down. */
  connectIotConnection: createAction('WIFI_CONNECT_IOT_CONNECTION'),
  handleIoTDisconnect: createAction<{ errorCode: number; clientId?: string }>('WIFI_HANDLE_IOT_DISCONNECT'),
  setExclusionState: createAction<ExclusionState>('WIFI_SET_EXCLUSION_STATE'),
  updateExclusionState: createAction<Partial<ExclusionState>>('WIFI_UPDATE_EXCLUSION_STATE'),
  resetExclusionState: createAction('WIFI_RESET_EXCLUSION_STATE'),
};
