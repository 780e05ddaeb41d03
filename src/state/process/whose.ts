import { smartToafTypes, thermometerTypes } from '@/base/catalogue/appliances';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { COOKING_CATEGORY } from '@/base/catalogue/cookingCategory';
import { DeviceState } from '@/base/catalogue/ovenStates';
import { StatusEnum } from '@/state/device/connectivity';
import type { SessionId } from '@/state/device/cookReports';
import {
  deviceSelector,
  isDeviceRunningSelector,
  modelNumberSelector,
  operatingStateSelector,
  recordedDataSelector,
} from '@/state/device/selectors';
import type { RootState } from '@/state/slices';
import { clientIdSelector } from '@/state/userClient/selectors';
import { hasProcessSelector, uniqueProcessesSelector, uniqueProcessSelector } from './selectors';

interface ForDevice {
  deviceId: string | undefined;
}

/**
 * The ids of what an appliance cooks, or waits to be told to begin, by its own reports: several of a hub, one at most of others.
 * Old cookers don't name theirs, which is the empty text.
 */
export function getCurrentCooks(state: RootState, { deviceId }: ForDevice): string[] {
  const device = deviceSelector(state, { deviceId });
  if (!device) return [];
  const model = modelNumberSelector(state, { deviceId });
  if (thermometerTypes.includes(model)) {
    return Object.entries(uniqueProcessesSelector(state))
      .filter(([, cook]) => cook.deviceId === deviceId && (cook.guidedId ? cook.inSession : true))
      .map(([id]) => id);
  }
  if (smartToafTypes.includes(model)) {
    const isRunning = device.device_state === DeviceState.COOKING_SESSION_RUNNING;
    return isRunning ? [String(device.cooking_sessions?.[0]?.session_id || '')] : [];
  }
  const { operating_state, session_id } = device.state ?? {};
  const isBusy =
    isDeviceRunningSelector(state, { deviceId }) || operating_state === OPERATING_STATE.PENDING_COOKING;
  return isBusy ? [String(session_id || '')] : [];
}

const isPending = (state: RootState, props: ForDevice) =>
  operatingStateSelector(state, props) === OPERATING_STATE.PENDING_COOKING;

/** Whether an appliance that is in use only waits: for its recipe, or for somebody who presses its key. */
export const isHeldIdle = (state: RootState, { deviceId, status }: ForDevice & { status?: StatusEnum }) =>
  status === StatusEnum.InUse &&
  (isPending(state, { deviceId }) || getCurrentCooks(state, { deviceId }).length === 0);

/** The recipe that an appliance's cook without a name belongs to: none when somebody has begun it at a cooker that left the recipe. */
function findLeader(state: RootState, { deviceId }: ForDevice): string | undefined {
  const { guidedId, state: { gc_link, category = COOKING_CATEGORY.GUIDED_COOKING } = {} } =
    deviceSelector(state, { deviceId }) ?? {};
  return gc_link || category === COOKING_CATEGORY.GUIDED_COOKING ? guidedId : undefined;
}

interface Question extends ForDevice {
  /** Without it, what the appliance cooks now. */
  sessionId?: SessionId;
  /** The recipe that asks, of either kind, by its session's id. */
  guidedId?: string;
}

/**
 * Whose a cook is: of the recipe that asks, else sent by this phone, else somebody else's; nothing where the appliance has
 * none. Whether the person may end it is another question: `useMayEndCook`.
 */
export function whoseCook(
  state: RootState,
  { deviceId, sessionId, guidedId }: Question,
): 'recipe' | 'phone' | 'others' | undefined {
  const cooks = sessionId ? [String(sessionId)] : getCurrentCooks(state, { deviceId });
  if (cooks.length === 0) return undefined;
  const leader = (id: string) =>
    id ? uniqueProcessSelector(state, { processId: id })?.guidedId : findLeader(state, { deviceId });
  if (guidedId && cooks.some((id) => id === guidedId || leader(id) === guidedId)) return 'recipe';
  const clientId = clientIdSelector(state);
  const isSentHere = (id: string) =>
    !!leader(id) ||
    (!!clientId && recordedDataSelector(state, { recordedDataId: id })?.startedBy === clientId);
  return cooks.some(isSentHere) ? 'phone' : 'others';
}

/** Whether the appliance of a recipe cooks something else than that. */
export function cooksForOthers(
  state: RootState,
  { deviceId, guidedId }: Omit<Question, 'sessionId'>,
): boolean {
  const owner = whoseCook(state, { deviceId, guidedId });
  return !!owner && owner !== 'recipe';
}

/**
 * Whether a cooker waits for its key with somebody's cook. That of the recipe that asks is in nobody's way.
 */
export const isAwaitingKey = (state: RootState, props: Question): boolean =>
  isPending(state, props) && whoseCook(state, props) !== 'recipe';

/**
 * Whether an appliance cooks already, or is a cooker that waits to be told to begin what another phone has sent: it would drop
 * that for a new cook without a word. Old cookers don't name what they wait with, which may be this phone's.
 */
export function isTakenSelector(state: RootState, props: ForDevice): boolean {
  const isWaiting = isPending(state, props) && !!deviceSelector(state, props)?.state?.session_id;
  return hasProcessSelector(state, props) || (isWaiting && whoseCook(state, props) === 'others');
}
