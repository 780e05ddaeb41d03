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
  /** Lists of `updates` and `values` for "v1", else `command`, `requestId` and `data`. */
  payload: Record<string, unknown>;
  version: 'v1' | 'v2' | 'v3';
  isRetry?: boolean;
}

/** Most of these change no state: they start and answer the workers of the cloud link. */
export const wifiActionCreators = {
  setWifiState: createAction<Partial<WifiSliceState>>('WIFI_SET_STATE'),
  handlePubSubUpdate: createAction('WIFI_HANDLE_PUBSUB_UPDATE', prepareAutoBatched<CloudMessage>()),
  /** The message decoded, for the workers that wait for a response or a state. */
  notify: createAction(
    'WIFI_NOTIFY',
    prepareAutoBatched<{ deviceId: string; device?: DeviceRecord; status?: CloudCommandStatus }>(),
  ),
  connectClient: createAction<ConnectOptions | undefined>('WIFI_CONNECT_CLIENT'),
  connectClientSuccess: createAction('WIFI_CONNECT_CLIENT_SUCCESS'),
  connectClientFailed: createAction<PromiseError>('WIFI_CONNECT_CLIENT_FAILED'),
  /** A liveness ping came back. */
  pubSubSuccess: createAction<true>('WIFI_PUB_SUB_SUCCESS'),
  pubSubFailed: createAction<PromiseError>('WIFI_PUB_SUB_FAILED'),
  checkAllDevicesStatus: createAction('WIFI_CHECK_ALL_DEVICES_STATUS'),
  checkAllDevicesStatusSuccess: createAction('WIFI_CHECK_ALL_DEVICES_STATUS_SUCCESS'),
  checkAllDevicesStatusFailed: createAction<PromiseError>('WIFI_CHECK_ALL_DEVICES_STATUS_FAILED'),
  /** The payload is the device id itself. */
  subscribeDevice: createAction<string>('WIFI_SUBSCRIBE_DEVICE'),
  unsubscribeDevice: createAction<string>('WIFI_UNSUBSCRIBE_DEVICE'),
  publish: createAction<CloudCommand>('WIFI_PUBLISH'),
  /** A command didn't leave the phone. Its outcome alone can't tell that from an appliance's silence. */
  publishFailed: createAction<{ deviceId: string; requestId: unknown }>('WIFI_PUBLISH_FAILED'),
  /** Verifies the link and renews it when it is down. */
  connectIotConnection: createAction('WIFI_CONNECT_IOT_CONNECTION'),
  handleIoTDisconnect: createAction<{ errorCode: number; clientId?: string }>('WIFI_HANDLE_IOT_DISCONNECT'),
  setExclusionState: createAction<ExclusionState>('WIFI_SET_EXCLUSION_STATE'),
  updateExclusionState: createAction<Partial<ExclusionState>>('WIFI_UPDATE_EXCLUSION_STATE'),
  resetExclusionState: createAction('WIFI_RESET_EXCLUSION_STATE'),
};
