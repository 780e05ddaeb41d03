import { ApplianceSessionState, SessionCookingState, StateReason } from '@/base/catalogue/ovenStates';
import type { OvenSession } from '@/state/device/cookReports';
import type { IsDone } from './awaitCommandOutcome';

/** Returns a check of one cook in the oven's state. It fails if the oven doesn't have the cook. */
const createCookCheck =
  (isDone: (cook: OvenSession) => boolean) =>
  (sessionId: string): IsDone =>
  ({ cooking_sessions = [] }) =>
    cooking_sessions.some((cook) => String(cook.session_id) === sessionId && isDone(cook));

const isInState = (state: string) => createCookCheck((cook) => cook.state === state);

const waits: readonly unknown[] = [
  StateReason.WAITING_APPLIANCE_START,
  StateReason.WAITING_FOOD_INSERTION,
  StateReason.EXTEND_WAITING_FOOD_INSERTION,
  StateReason.WAITING_FOOD_REMOVAL,
  StateReason.WAITING_NOTIF_ACK,
  StateReason.EXTEND_WAITING_NOTIF_ACK,
  StateReason.WAITING_APPLIANCE_RESUME,
];

/** Returns how long the oven will still wait for the user, in seconds. */
const getPatience = ({ state_notification, state_remaining_time }: OvenSession = {}) =>
  state_notification?.ack_remaining_time ?? state_remaining_time ?? 0;

export const hasCook = createCookCheck(() => true);
export const hasContinued = createCookCheck(({ state_reason }) => !waits.includes(state_reason));
export const isCooking = isInState(SessionCookingState.COOKING);
export const isKeepingWarm = isInState(SessionCookingState.KEEP_WARM);
export const hasExtendedWait = (before: OvenSession | undefined, sessionId: string): IsDone =>
  createCookCheck((cook) => getPatience(cook) > getPatience(before))(sessionId);

const preheating: readonly unknown[] = [ApplianceSessionState.PREHEAT, ApplianceSessionState.PREHEAT_DONE];
export const hasSkippedPreheat =
  (sessionId: string): IsDone =>
  (oven) =>
    hasCook(sessionId)(oven) && !preheating.includes(oven.appliance_session?.state);

type Fields = Readonly<Record<string, unknown>>;

/** Whether the oven has these settings. Ovens send 0 and 1 instead of booleans, and leave out values of 0. */
const contains = (settings: Fields, updates: Fields): boolean =>
  Object.entries(updates).every(([name, value]) =>
    value && typeof value === 'object'
      ? contains((settings[name] ?? {}) as Fields, value as Fields)
      : Number(settings[name] ?? 0) === Number(value ?? 0),
  );

interface Edit {
  /** Id of the cooking function that is changed. Undefined if the settings apply to the whole cook. */
  methodId?: string;
  updates: object;
}
export const hasAppliedSettings = ({ methodId, updates }: Edit, sessionId: string): IsDone =>
  createCookCheck(({ settings = {} }) => {
    const method = settings.cooking_methods?.find(({ method_id }) => method_id === methodId);
    return contains({ ...(methodId ? method : settings) }, updates as Fields);
  })(sessionId);
export const isWithoutMethod = (methodId: string, sessionId: string): IsDone =>
  createCookCheck(
    ({ settings }) => !settings?.cooking_methods?.some(({ method_id }) => method_id === methodId),
  )(sessionId);
