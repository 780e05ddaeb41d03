import { delay, put, race, type SagaGenerator, select, spawn } from 'typed-redux-saga';
import { smartCookerTypes, smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { APP_ERROR, Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { DEVICES_SERVICE } from '@/cloud/rest/devices';
import { fetchApi } from '@/cloud/rest/fetchApi';
import { retryUntilDelivered } from '@/cloud/rest/retryUntilDelivered';
import { DeviceGetCommand } from '@/devices/protocol/actions';
import { awaitOutcome, commandRequestPromise } from '@/devices/protocol/commandOutcome';
import { checkConnectivity } from '@/devices/protocol/connectivity';
import { getRequestPayload } from '@/devices/protocol/cookerBodies';
import { getRequestId } from '@/devices/protocol/requestId';
import type { Fields, RequestId } from '@/devices/protocol/types';
import { showSettingFailure } from '@/devices/settings/showSettingFailure';
import { logEvent } from '@/platform/analytics';
import { getDeviceSettingsTypeValue } from '@/platform/analytics/parameters';
import { isSupportedLanguage } from '@/platform/locale';
import { takeOutcome, takePayload, withMeta } from '@/state/access/outcome';
import { withErrorLogging } from '@/state/access/withErrorLogging';
import { bluetoothActionCreators } from '@/state/bluetooth/actions';
import { deviceActionCreators as actions } from '@/state/device/actions';
import { deviceLanguageSelector, deviceSelector, modelNumberSelector } from '@/state/device/selectors';
import type { DeviceRecord } from '@/state/device/types';
import { screenLocationSelector } from '@/state/screen/selectors';
import { wifiActionCreators } from '@/state/wifi/actions';
import { processUpdateSystemData } from './systemUpdate';

interface Own {
  deviceId: string;
  requestId: RequestId;
}

type BluetoothChange = ReturnType<
  typeof bluetoothActionCreators.write | typeof bluetoothActionCreators.writeCommand
>;

type Outcome = { isDone: true } | { isDone: false; error?: unknown };

function* awaitChange(own: Own): SagaGenerator<Outcome> {
  const outcome = yield* awaitOutcome(own);
  return outcome && !outcome.error ? { isDone: true } : { isDone: false, error: outcome?.error };
}

/** Records the error of a command that never reached a connection. Nothing else would do that. */
function* failUnsent(own: Own, { promiseError }: { promiseError: unknown }): SagaGenerator<Outcome> {
  yield* commandRequestPromise({ ...own, error: promiseError });
  return { isDone: false, error: promiseError };
}

function* changeHub(own: Own, settings: Fields, overBluetooth: BluetoothChange): SagaGenerator<Outcome> {
  const { deviceId, requestId } = own;
  const link = yield* checkConnectivity({ deviceId });
  if (!link) return yield* failUnsent(own, Errors.ConnectionFailed());
  const payload = { requestId, command: 'update-system', data: processUpdateSystemData(settings) };
  yield* put(
    link === 'wifi' ? wifiActionCreators.publish({ deviceId, payload, version: 'v2' }) : overBluetooth,
  );
  return yield* awaitChange(own);
}

interface LanguageChange {
  deviceId: string;
  language: string;
  requestId?: RequestId;
}

export function* updateSystemLanguage({ deviceId, language, requestId }: LanguageChange) {
  const own = { deviceId, requestId: requestId || getRequestId() };
  const parameters = {
    type: 'language',
    value: language,
    device_id: deviceId,
    model_number: yield* select(modelNumberSelector, { deviceId }),
    screen_name: yield* select(screenLocationSelector),
  };
  if ((yield* select(deviceLanguageSelector, { deviceId })) === language) {
    yield* commandRequestPromise({ ...own, data: { language } });
    return;
  }
  if (!isSupportedLanguage(language) || !thermometerTypes.includes(parameters.model_number)) {
    yield* failUnsent(own, Errors.Command.NotSupported());
    return;
  }
  const outcome = yield* changeHub(
    own,
    { language },
    bluetoothActionCreators.writeCommand({
      ...own,
      service: 'system',
      command: 'set-language',
      values: [{ language }],
    }),
  );
  if (outcome.isDone) logEvent('device.settings.update_success', parameters);
  else {
    const error = outcome.error ? getPromiseError(outcome.error).message : 'setCommand request timed out';
    logEvent('device.settings.update_failed', { ...parameters, error });
  }
}

type UpdateSystem = ReturnType<typeof actions.updateSystem>['payload'];

interface CookerSettings {
  deviceId: string;
  requestId?: RequestId;
  updatePayload: Fields;
  command: UpdateSystem['command'];
}

/** How long a cooker may take to report its settings, in ms. */
const REPORT_WAIT = 3000;

/**
 * Asks a cooker whether it has the new settings. Used if its response was late, which doesn't mean that it has refused
 * them.
 */
function* reportsSettings({ deviceId, updatePayload, command }: CookerSettings): SagaGenerator<boolean> {
  const names = Object.keys(updatePayload);
  const readGroup = (device: DeviceRecord = {}) =>
    (command ? device[command] : undefined) as Fields | undefined;
  const question = getRequestPayload({ action: DeviceGetCommand.getState, requestId: getRequestId('v1') });
  yield* put(wifiActionCreators.publish({ deviceId, payload: { ...question }, version: 'v1' }));
  const { report } = yield* race({
    report: takePayload(wifiActionCreators.notify, (update) => {
      const group = readGroup(update.device);
      return update.deviceId === deviceId && names.every((name) => group?.[name] !== undefined);
    }),
    silence: delay(REPORT_WAIT),
  });
  return !!report && names.every((name) => readGroup(report.device)?.[name] === updatePayload[name]);
}

/**
 * Sends settings to a cooker, like any other command. The cooker's record shows them at once. If the cooker refuses
 * them, they are reverted.
 */
export function* handleSmartCookerSettings(settings: CookerSettings): SagaGenerator<Outcome> {
  const { deviceId, requestId = getRequestId('v1'), updatePayload, command } = settings;
  const readGroup = function* () {
    const record = yield* select(deviceSelector, { deviceId });
    return (command && record?.[command]) as Fields | undefined;
  };
  const showGroup = (fields: Fields) =>
    put(actions.updateDevice({ deviceId, device: command ? { [command]: fields } : {} }));

  const before = yield* readGroup();
  const values = [{ ...updatePayload, command: requestId }];
  yield* put(actions.deviceSetBulk({ deviceId, setters: ['set_setting'], values }));
  yield* showGroup({ ...updatePayload });
  const own = { deviceId, requestId };
  const outcome = yield* takeOutcome(actions.deviceSetBulkSuccess, actions.deviceSetBulkFailed, own);
  if (outcome.succeeded) return { isDone: true };
  const hasTimedOut = outcome.payload.code === APP_ERROR.REQUEST_TIMED_OUT;
  if (hasTimedOut && (yield* reportsSettings(settings))) {
    const { device_name: name } = updatePayload;
    if (typeof name === 'string') yield* updateDeviceBackend(deviceId, { name });
    return { isDone: true };
  }

  const now = yield* readGroup();
  // Revert only values that haven't been changed again. For newer values, another command is on its way.
  const revertedNames = Object.keys(updatePayload).filter((name) => now?.[name] === updatePayload[name]);
  // Don't update the record if there is nothing to revert: an empty group would clear the group in the record.
  if (revertedNames.length > 0)
    yield* showGroup(Object.fromEntries(revertedNames.map((name) => [name, before?.[name]])));
  // Ask for the cooker's actual settings, because the reverted ones may be wrong. They may have been changed several
  // times, or only the response was lost.
  yield* put(actions.checkWifiConnection({ deviceId }));
  const { payload: error } = outcome;
  showSettingFailure(error);
  return { isDone: false, error };
}

function* change(own: Own, { payload: settings, command }: UpdateSystem): SagaGenerator<Outcome> {
  const { deviceId, requestId } = own;
  const modelNumber = yield* select(modelNumberSelector, { deviceId });
  if (thermometerTypes.includes(modelNumber)) {
    const changed = { updates: Object.keys(settings), values: Object.values(settings) };
    return yield* changeHub(own, settings, bluetoothActionCreators.write({ ...own, ...changed }));
  }
  if (!smartToafTypes.includes(modelNumber)) return yield* failUnsent(own, Errors.Command.NotSupported());
  const payload = { requestId, command: `${command}/update`, data: settings };
  yield* put(wifiActionCreators.publish({ deviceId, payload, version: 'v3' }));
  return yield* awaitChange(own);
}

/** Changes the settings of an appliance. Each kind of appliance has its own command for this. */
export function* updateSystem({ payload: request }: ReturnType<typeof actions.updateSystem>) {
  const { deviceId, payload: settings, command, requestId } = request;
  if ('language' in settings) {
    yield* updateSystemLanguage({ deviceId, language: String(settings.language), requestId });
    return;
  }
  const modelNumber = yield* select(modelNumberSelector, { deviceId });
  const setting = getDeviceSettingsTypeValue(settings);
  const parameters = setting && {
    ...setting,
    device_id: deviceId,
    model_number: modelNumber,
    screen_name: yield* select(screenLocationSelector),
  };
  if (smartCookerTypes.includes(modelNumber)) {
    const { isDone } = yield* handleSmartCookerSettings({
      deviceId,
      requestId,
      updatePayload: settings,
      command,
    });
    logEvent(`device.settings.update_${isDone ? 'success' : 'failed'}`, parameters);
    return;
  }
  const version = smartToafTypes.includes(modelNumber) ? 'v3' : 'v2';
  const own = { deviceId, requestId: requestId || getRequestId(version) };
  const outcome = yield* change(own, request);
  if (outcome.isDone) {
    logEvent('device.settings.update_success', parameters);
    yield* put(withMeta(actions.updateSystemSuccess({ requestId: own.requestId }), own));
    return;
  }
  logEvent('device.settings.update_failed', { ...parameters, error: outcome.error });
  workerLog.error('updateSystem saga error: ', outcome.error);
}

const latestNames = new Map<string, string>();

/**
 * Sends the new name of an appliance to the devices service, from which other users get it. If that fails, tries again
 * in the background. Never throws.
 */
export function* updateDeviceBackend(deviceId: string, { name }: { name: string }) {
  latestNames.set(deviceId, name);
  const sendName = () =>
    fetchApi({ ...DEVICES_SERVICE, functionName: 'updateDevice', functionParams: [deviceId, { name }] });
  const isLatestName = () => latestNames.get(deviceId) === name;
  try {
    yield* sendName();
  } catch (error) {
    workerLog.error('saga updateDeviceBackend error', error);
    yield* spawn(
      withErrorLogging('A name stays unknown:', () =>
        retryUntilDelivered(sendName, { isStillNeeded: isLatestName }),
      ),
    );
  }
}

export function* setDeviceName({ payload: { deviceId, name } }: ReturnType<typeof actions.setDeviceName>) {
  const rename = { deviceId, payload: { device_name: name }, command: 'device' } as const;
  const modelNumber = yield* select(modelNumberSelector, { deviceId });
  const isOven = smartToafTypes.includes(modelNumber);
  if (!isOven && !thermometerTypes.includes(modelNumber)) {
    // For a cooker, `updateSystem` also sends the name to the devices service.
    yield* put(actions.updateSystem(rename));
    return;
  }
  const requestId = getRequestId(isOven ? 'v3' : 'v2');
  yield* put(actions.updateSystem({ ...rename, requestId }));
  // A missing response is recorded as an error, too.
  const outcome = yield* awaitOutcome({ deviceId, requestId });
  // Whether the appliance reports its new name. Then the change has succeeded, even if the response was lost.
  const isReported = (yield* select(deviceSelector, { deviceId }))?.device?.device_name === name;
  if (outcome?.error && !isReported) showSettingFailure(outcome.error);
  else if (outcome) yield* updateDeviceBackend(deviceId, { name });
}
