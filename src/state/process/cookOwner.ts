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
import {
  hasProcessSelector,
  isCurrentCookEndingSelector,
  uniqueProcessesSelector,
  uniqueProcessSelector,
} from './selectors';

interface ForDevice {
  deviceId: string | undefined;
}

/**
 * Returns the ids of an appliance's cooks, as it reports them, including a cook that waits for the Start button. Only
 * hubs can have several cooks. Old cookers don't report an id: their cook has an empty string as its id.
 */
export function getCurrentCookIds(state: RootState, { deviceId }: ForDevice): string[] {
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

/**
 * Whether an appliance is in use without cooking, because it waits for its recipe or for the user to press its Start
 * button.
 */
export const isWaitingToCook = (
  state: RootState,
  { deviceId, status }: ForDevice & { status?: StatusEnum },
) =>
  status === StatusEnum.InUse &&
  (isPending(state, { deviceId }) || getCurrentCookIds(state, { deviceId }).length === 0);

/**
 * For a cook without an id, returns the recipe that it belongs to. Undefined if the user started the cook at the cooker
 * after the cooker had left its recipe.
 */
function findOwningRecipeId(state: RootState, { deviceId }: ForDevice): string | undefined {
  const { guidedId, state: { gc_link, category = COOKING_CATEGORY.GUIDED_COOKING } = {} } =
    deviceSelector(state, { deviceId }) ?? {};
  return gc_link || category === COOKING_CATEGORY.GUIDED_COOKING ? guidedId : undefined;
}

interface CookQuery extends ForDevice {
  /** Id of the cook. If undefined, the appliance's current cooks are checked. */
  sessionId?: SessionId;
  /**
   * Id of the recipe that may own the cook: the `guidedId` of a guided recipe, or the session id of a recipe document
   * (`guidedCookingV2`).
   */
  guidedId?: string;
}

/**
 * Returns who owns a cook: the recipe with the given `guidedId`, this phone, or others. Undefined if the appliance has
 * no cook. To decide whether the user may end the cook, use `useCanEndCook` instead.
 */
export function getCookOwner(
  state: RootState,
  { deviceId, sessionId, guidedId }: CookQuery,
): 'recipe' | 'phone' | 'others' | undefined {
  const cooks = sessionId ? [String(sessionId)] : getCurrentCookIds(state, { deviceId });
  if (cooks.length === 0) return undefined;
  const findRecipeOf = (id: string) =>
    id ? uniqueProcessSelector(state, { processId: id })?.guidedId : findOwningRecipeId(state, { deviceId });
  if (guidedId && cooks.some((id) => id === guidedId || findRecipeOf(id) === guidedId)) return 'recipe';
  const clientId = clientIdSelector(state);
  const isSentHere = (id: string) =>
    !!findRecipeOf(id) ||
    (!!clientId && recordedDataSelector(state, { recordedDataId: id })?.startedBy === clientId);
  return cooks.some(isSentHere) ? 'phone' : 'others';
}

export function isCookingSomethingElse(
  state: RootState,
  { deviceId, guidedId }: Omit<CookQuery, 'sessionId'>,
): boolean {
  const owner = getCookOwner(state, { deviceId, guidedId });
  return !!owner && owner !== 'recipe';
}

/**
 * Whether a cooker waits for its Start button with a cook that doesn't belong to the recipe with the given `guidedId`.
 */
export const isAwaitingStartButton = (state: RootState, props: CookQuery): boolean =>
  isPending(state, props) && getCookOwner(state, props) !== 'recipe';

/**
 * Whether the user must end an appliance's cook before starting another one. This is also true for a cooker that waits
 * for its Start button with another phone's cook, which the new cook would replace without warning. On old cookers, a
 * waiting cook has no id. It doesn't count, because it may be this phone's. Nor does a cook that this phone is already
 * ending.
 */
export function mustEndCookFirstSelector(state: RootState, props: ForDevice): boolean {
  if (isCurrentCookEndingSelector(state, props)) return false;
  const isWaiting = isPending(state, props) && !!deviceSelector(state, props)?.state?.session_id;
  return hasProcessSelector(state, props) || (isWaiting && getCookOwner(state, props) === 'others');
}
