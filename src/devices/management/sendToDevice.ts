import type { Task } from 'redux-saga';
import {
  call,
  delay,
  fork,
  join,
  put,
  race,
  type SagaGenerator,
  select,
  take,
  takeEvery,
} from 'typed-redux-saga';
import { COOKING_METHOD, OPERATING_COMMAND, OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { deviceIsRunning } from '@/base/catalogue/cookerStatus';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { COOKING_METHOD_RANGE } from '@/base/catalogue/cookingRanges';
import { config } from '@/base/config';
import { APP_ERROR, AppError, Errors, getPromiseError } from '@/base/errors';
import { workerLog } from '@/base/log';
import { omitUnset } from '@/base/omitUnset';
import { ensureCookAlerts } from '@/devices/cooks/commands/ensureCookAlerts';
import { runCommand } from '@/devices/cooks/commands/sessionCommands';
import { logStartSessionEvent } from '@/devices/cooks/cookAnalytics';
import { storeCookStart } from '@/devices/cooks/storeCookStart';
import { CookingSessionCommand } from '@/devices/protocol/actions';
import { QUERY_LIMIT_MS } from '@/devices/protocol/commandOutcome';
import { awaitWorkingConnection } from '@/devices/protocol/connectivity';
import type { Fields } from '@/devices/protocol/types';
import { type OutcomeMeta, withMeta } from '@/state/access/outcome';
import { userIdSelector } from '@/state/auth/selectors';
import { deviceSelector, modelNumberSelector } from '@/state/device/selectors';
import type { DeviceRecord } from '@/state/device/types';
import { progressIndexSelector } from '@/state/guidedCooking/selectors';
import { smartDeviceActionCreators as actions, type SendToDeviceRequest } from '@/state/smartDevice/actions';
import { clientStatusSelector } from '@/state/wifi/selectors';
import { ClientStatus } from '@/state/wifi/types';
import { sendToCooker } from './bulkCommand';

/** Length of searing steps in seconds. The recipe ends them earlier. */
const SEAR_SEC = 3600;

const fail = (message: string, key: string) =>
  Errors.RequestFailed({ message, translationKey: `errors:smartDevice.${key}` });
const failPlainly = (message: string) => new AppError({ code: APP_ERROR.REQUEST_FAILED, message });

function isRunning({ state, status }: DeviceRecord): boolean {
  const operatingState = state?.operating_state;
  const { operating_error: operatingError, operating_warning: operatingWarning } = status ?? {};
  if ([operatingState, operatingError, operatingWarning].includes(undefined)) return false;
  return deviceIsRunning({ operatingState, operatingError, operatingWarning });
}

/** Whether the cooker has a cook, including one that waits for the user to press Start. */
const hasCook = (device: DeviceRecord): boolean =>
  isRunning(device) || device.state?.operating_state === OPERATING_STATE.PENDING_COOKING;

interface Step {
  cooking_time: unknown;
  cooking_method: unknown;
  modelNumber: string;
}

/** Returns the cooking time in seconds, and at least the cooker's minimum. Undefined if the step has none. */
function processCookingTime({ cooking_time, cooking_method, modelNumber }: Step): number | undefined {
  const method = Number(cooking_method);
  const requestedSec =
    method === COOKING_METHOD.SEAR_SAUTE ? SEAR_SEC : Number.parseFloat(String(cooking_time));
  if (Number.isNaN(requestedSec)) return undefined;
  return Math.max(requestedSec, COOKING_METHOD_RANGE[modelNumber]?.[method]?.cookingTime?.min ?? 0);
}

/** Returns the settings for the cook of a recipe's step. Undefined if the step has no cooking method. */
function parseActionValues(properties: Fields, device: DeviceRecord, about: Fields): Fields | undefined {
  const { cooking_time, cooking_method } = properties;
  if (cooking_method === undefined) return undefined;
  const settings = Object.entries(properties)
    .map(([name, value]) => [name, Number(value)] as const)
    // Leave out all other values, because the cooker only accepts numbers.
    .filter(([, value]) => !Number.isNaN(value));
  const modelNumber = device.device?.model_number ?? '';
  return omitUnset({
    ...Object.fromEntries(settings),
    cooking_time: processCookingTime({ cooking_time, cooking_method, modelNumber }),
    category: COOKING_CATEGORY.GUIDED_COOKING,
    ...about,
  });
}

interface CookerCommand {
  setter: 'cook' | 'set_setting' | 'set_operation';
  values: Fields[];
}

function* startDevice({ device, properties, recipe }: SendToDeviceRequest): SagaGenerator<CookerCommand> {
  if (!properties || !recipe) throw fail('Missing critical parameters', 'missingCriticalParameters');
  if (isRunning(device)) throw fail('Device already running', 'deviceAlreadyRunning');
  const { recipe_id, name, cover_photo: photo } = recipe;
  const user_id = yield* select(userIdSelector);
  if (!recipe_id || !name || !user_id) throw failPlainly('Missing data to create notification');

  const step = (yield* select(progressIndexSelector, { recipeId: recipe_id })) + 1;
  const notification = JSON.stringify({
    user_id,
    title: name,
    data: JSON.stringify({ photo, step, recipe_id }),
    env: config.ENV,
    version: config.API_VERSION,
  });
  const about = { id: `GC_${recipe_id}`, name, session_id: device.sessionId, notification };
  const cook = parseActionValues(properties, device, about);
  return { setter: 'cook', values: cook ? [yield* ensureCookAlerts(device.device_id ?? '', cook)] : [] };
}

const link = (gc_link: 0 | 1): CookerCommand => ({ setter: 'set_setting', values: [{ gc_link }] });
const operate = (action: number): CookerCommand => ({ setter: 'set_operation', values: [{ action }] });

/** Returns the command for the cooker. Undefined if there is nothing to do. */
function* createCookerCommand(request: SendToDeviceRequest): SagaGenerator<CookerCommand | undefined> {
  const { device, command } = request;
  switch (command) {
    case 'start':
      return yield* startDevice(request);
    case 'link':
      return link(1);
    case 'unlink':
      return link(0);
    case 'cancel':
      return hasCook(device) ? operate(OPERATING_COMMAND.CANCEL) : undefined;
    case 'pause':
      if (!isRunning(device)) throw fail('Device not running', 'deviceNotRunning');
      return operate(OPERATING_COMMAND.STOP);
    case 'resume':
      if (!isRunning(device)) throw Errors.RequestFailed();
      return operate(OPERATING_COMMAND.START);
    default:
      command satisfies never;
  }
}

/**
 * Starts a cook for a recipe. Unlike `startCookSaga`, this asks the user no questions and doesn't follow the cook,
 * because the recipe does that itself.
 */
function* sendCook(deviceId: string, cook: Fields): SagaGenerator<boolean> {
  try {
    yield* runCommand({ deviceId }, CookingSessionCommand.startCook, cook);
  } catch {
    return false;
  }
  const { session_id: sessionId } = cook;
  if (sessionId) yield* call(storeCookStart, String(sessionId));
  const modelNumber = yield* select(modelNumberSelector, { deviceId });
  logStartSessionEvent({ modelNumber, deviceId, data: cook, communicationMethod: undefined });
  return true;
}

/** Returns whether the cooker has carried out the command. */
function* send(deviceId: string, { setter, values: [value] }: CookerCommand): SagaGenerator<boolean> {
  if (!value) return false;
  if (setter === 'cook') return yield* sendCook(deviceId, value);
  return yield* sendToCooker({ deviceId, setters: [setter], value });
}

type Request = ReturnType<typeof actions.sendToDevice> & { meta?: OutcomeMeta };

/** Returns the device with its current state, which may have changed while the request waited for others. */
function* refresh(device: DeviceRecord): SagaGenerator<DeviceRecord> {
  const { state = device.state, status = device.status } =
    (yield* select(deviceSelector, { deviceId: device.device_id })) ?? {};
  return { ...device, state, status };
}

/** Whether the cooker has already stopped. If a command was sent twice, the cooker refuses the second one. */
function hasStopped(command: SendToDeviceRequest['command'], device: DeviceRecord): boolean {
  if (command === 'pause') return device.state?.operating_state === OPERATING_STATE.STOP;
  return command === 'cancel' && !hasCook(device);
}

function* sendToDevice({ payload: request, meta }: Request) {
  const deviceId = request.device.device_id;
  const own = { ...meta, deviceId };
  try {
    if (deviceId && !(yield* awaitWorkingConnection(deviceId))) throw Errors.RequestTimedOut();
    if ((yield* select(clientStatusSelector)) !== ClientStatus.CONNECTED) {
      throw failPlainly('wifi clientStatus is not in connected state');
    }
    const cookerCommand = yield* createCookerCommand({ ...request, device: yield* refresh(request.device) });
    if (cookerCommand) {
      if (!deviceId) throw fail('Missing some critical parameters', 'missingCriticalParameters');
      const isDone =
        (yield* send(deviceId, cookerCommand)) || hasStopped(request.command, yield* refresh(request.device));
      if (!isDone) throw fail('Send to device failed', 'sendToDeviceFailed');
    }
    yield* put(withMeta(actions.sendToDeviceSuccess(true), own));
  } catch (error) {
    workerLog.error('Send to device error: ', error);
    yield* put(withMeta(actions.sendToDeviceFailed(getPromiseError(error)), own));
  }
}

const stops: readonly SendToDeviceRequest['command'][] = ['cancel', 'pause'];

/**
 * Sends the requests of guided recipes to cookers. Each cooker gets one request after another, because the next one
 * depends on the outcome. Only a repeated command to stop doesn't wait for a cooker that isn't responding.
 */
export function* watchSendToDeviceRequests(): SagaGenerator<void> {
  const latest = new Map<string, { command: SendToDeviceRequest['command']; task: Task }>();
  yield* takeEvery(actions.sendToDevice, function* (request: Request) {
    const { device, command } = request.payload;
    const deviceId = device.device_id ?? '';
    const earlier = latest.get(deviceId);
    const isRepeated = !!earlier && stops.includes(earlier.command) && stops.includes(command);
    const task = yield* fork(function* () {
      if (earlier)
        yield* race([join(earlier.task), isRepeated ? delay(QUERY_LIMIT_MS.v1) : take(() => false)]);
      yield* sendToDevice(request);
    });
    latest.set(deviceId, { command, task });
  });
}
