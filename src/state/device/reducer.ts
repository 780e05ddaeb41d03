import { createReducer, type Reducer } from '@reduxjs/toolkit';
import { getRequestIds } from '@/state/access/applianceRequestState';
import { clockChanged } from '@/state/access/clock';
import { addRequestCases, promiseReducer, type RequestPhase } from '@/state/access/promiseState';
import { historyActionCreators } from '@/state/history/actions';
import { wifiActionCreators } from '@/state/wifi/actions';
import { deviceActionCreators as actions } from './actions';
import type { DeviceSliceState, ProbeMap } from './types';
import {
  checkDeviceId,
  resetDockNumbers,
  uniqueDeviceUpdateFields,
  updateDeviceMap,
  updateProbeMap,
} from './updates';

const initialState: DeviceSliceState = {
  uniqueDevices: {},
  accessories: {},
  recordedData: {},
  deviceCategories: {},
  categories: {},
  models: {},
  notificationCategories: [],
  connectState: {},
  displayedPendingSharedDeviceIds: [],
  applianceCardOrder: [],
  showActiveApplianceCardsFirst: false,
  owedDeregistrations: {},
};

function changeOta(state: DeviceSliceState, deviceId: string, phase: RequestPhase, payload?: unknown): void {
  const device = state.uniqueDevices[deviceId];
  if (device)
    state.uniqueDevices[deviceId] = promiseReducer(device, { type: '', payload }, 'otaState', phase);
}

const otherActionsReducer = createReducer(initialState, (builder) => {
  builder
    .addCase(actions.setDeviceState, (state, { payload }) => {
      Object.assign(state, payload);
    })
    .addCase(wifiActionCreators.connectClient, ({ uniqueDevices }, { payload }) => {
      if (!payload?.isFirstLaunch) return;
      // Make the status of offline appliances unknown: they may have come online while the app was closed.
      for (const device of Object.values(uniqueDevices)) {
        if (!device.is_wifi_connected) delete device.is_wifi_connected;
      }
    })
    .addCase(clockChanged, ({ uniqueDevices, owedDeregistrations }, { payload: changeMs }) => {
      for (const { state: cook } of Object.values(uniqueDevices)) if (cook?.heardAt) cook.heardAt += changeMs;
      for (const [deviceId, resetAt] of Object.entries(owedDeregistrations)) {
        owedDeregistrations[deviceId] = resetAt + changeMs;
      }
    })
    .addCase(actions.setDevices, (state, { payload }) => {
      state.uniqueDevices = payload;
    })
    .addCase(actions.uniqueDeviceUpdateBulk, (state, { payload, meta }) => {
      const { uniqueDevices } = state;
      if (!checkDeviceId({ deviceId: payload.deviceId, uniqueDevices })) return;
      uniqueDevices[payload.deviceId] = uniqueDeviceUpdateFields({
        ...payload,
        uniqueDevices,
        now: meta.now,
      });
    })
    .addCase(actions.deleteDevice, (state, { payload: deviceId }) => {
      delete state.uniqueDevices[deviceId];
      state.applianceCardOrder = state.applianceCardOrder.filter((id) => id !== deviceId);
    })
    .addCase(actions.addPendingDeregistration, ({ owedDeregistrations }, { payload }) => {
      owedDeregistrations[payload.deviceId] = payload.resetAt;
    })
    .addCase(actions.removePendingDeregistration, ({ owedDeregistrations }, { payload }) => {
      delete owedDeregistrations[payload.deviceId];
    })
    // Cancel the pending removal from the account if the user registers the appliance again.
    .addCase(actions.register, ({ owedDeregistrations }, { payload }) => {
      delete owedDeregistrations[payload.deviceId];
    })
    .addCase(actions.cleanDeviceState, (state) => {
      Object.assign(state, { uniqueDevices: {}, accessories: {}, invitations: {} });
    })
    .addCase(actions.clearConnectState, (state) => {
      state.connectState = {};
    })
    .addCase(actions.updateConnectState, (state, { payload }) => {
      Object.assign(state.connectState, payload);
    })
    .addCase(actions.registerRecordedData, ({ recordedData }, { payload: { id, data } }) => {
      recordedData[id] = { ...recordedData[id], ...data };
    })
    .addCase(historyActionCreators.postHistory, ({ recordedData }, { payload }) => {
      const recorded = recordedData[String(payload.data?.session_id)];
      if (recorded) recorded.isInHistory = true;
    })
    .addCase(actions.deregisterRecordedData, ({ recordedData }, { payload: { id, data } }) => {
      for (const field of data) delete recordedData[id]?.[field];
    })
    .addCase(actions.deregisterAllRecordedDataById, ({ recordedData }, { payload }) => {
      delete recordedData[payload.id];
    })
    .addCase(actions.deregisterRecordedDataOfCooks, ({ recordedData }, { payload: { ids } }) => {
      for (const id of ids) delete recordedData[id];
    })
    .addCase(actions.deregisterAllRecordedDataByCookingCategory, ({ recordedData }, { payload }) => {
      for (const [id, { cookingCategory }] of Object.entries(recordedData)) {
        // Also delete entries that have no category.
        if (cookingCategory === undefined || cookingCategory === payload.cookingCategory)
          delete recordedData[id];
      }
    })
    .addCase(actions.setDisplayedPendingSharedDeviceIds, (state, { payload }) => {
      state.displayedPendingSharedDeviceIds = payload;
    })
    .addCase(actions.setApplianceCardOrder, (state, { payload }) => {
      state.applianceCardOrder = payload;
    })
    .addCase(actions.setShowActiveApplianceCardsFirst, (state, { payload }) => {
      state.showActiveApplianceCardsFirst = payload;
    })
    .addCase(actions.ota, (state, { payload }) => changeOta(state, payload.deviceId, 'loading'))
    .addCase(actions.otaSuccess, (state, { payload }) =>
      changeOta(state, payload.deviceId, 'success', payload.data),
    )
    .addCase(actions.otaFailed, (state, { payload }) =>
      changeOta(state, payload.deviceId, 'failed', payload.error),
    )
    .addCase(actions.otaReset, (state, { payload }) => changeOta(state, payload.deviceId, 'reset'))
    // Keep the last list. Without it, every feature would count as unsupported while the app is offline.
    .addCase(actions.retrieveFeatureCompatibilities, (state) => {
      const { data = null } = state.featureCompatibilitiesState ?? {};
      state.featureCompatibilitiesState = { loading: true, data, error: null };
    })
    .addCase(actions.retrieveFeatureCompatibilitiesFailed, (state, { payload: error }) => {
      const { data = null } = state.featureCompatibilitiesState ?? {};
      state.featureCompatibilitiesState = { loading: false, data, error };
    });

  addRequestCases(
    builder,
    'checkForUpdateState',
    {
      loading: actions.checkForUpdate,
      success: actions.checkForUpdateSuccess,
      failed: actions.checkForUpdateFailed,
    },
    getRequestIds,
  );
  addRequestCases(builder, 'connectState', {
    loading: actions.connect,
    success: actions.connectSuccess,
    failed: actions.connectFailed,
  });
  addRequestCases(builder, 'deviceSetBulkState', {
    loading: actions.deviceSetBulk,
    success: actions.deviceSetBulkSuccess,
    failed: actions.deviceSetBulkFailed,
  });
  addRequestCases(
    builder,
    'removeDeviceState',
    {
      loading: actions.removeDevice,
      success: actions.removeDeviceSuccess,
      failed: actions.removeDeviceFailed,
    },
    getRequestIds,
  );
  addRequestCases(
    builder,
    'resetDeviceState',
    {
      loading: actions.resetDevice,
      success: actions.resetDeviceSuccess,
      failed: actions.resetDeviceFailed,
    },
    getRequestIds,
  );
  addRequestCases(builder, 'featureCompatibilitiesState', {
    success: actions.retrieveFeatureCompatibilitiesSuccess,
  });
});

const NO_PROBES: ProbeMap = {};

const withProbes = (state: DeviceSliceState, probes: ProbeMap): DeviceSliceState =>
  probes === (state.accessories.probes ?? NO_PROBES)
    ? state
    : { ...state, accessories: { ...state.accessories, probes } };

/**
 * Handles reports without Immer's drafts. Appliances and probes report several times a second, and a draft of all
 * records costs many times as much.
 */
export const deviceReducer: Reducer<DeviceSliceState> = (state = initialState, action) => {
  const { probes = NO_PROBES } = state.accessories;
  if (actions.updateDevice.match(action)) {
    const uniqueDevices = updateDeviceMap(state.uniqueDevices, action.payload, state.recordedData);
    if (uniqueDevices === state.uniqueDevices) return state;
    const previouslyDocked = state.uniqueDevices[action.payload.deviceId]?.docked_list ?? [];
    return withProbes({ ...state, uniqueDevices }, resetDockNumbers(probes, previouslyDocked, uniqueDevices));
  }
  if (actions.updateProbe.match(action)) return withProbes(state, updateProbeMap(probes, action.payload));
  return otherActionsReducer(state, action);
};
