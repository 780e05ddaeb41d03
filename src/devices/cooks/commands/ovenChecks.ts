import { ApplianceSessionState, SessionCookingState, StateReason } from '@/base/catalogue/ovenStates';
import type { CookingSession } from '@/state/device/cookReports';
import type { IsDone } from './judgeCommand';

/** By what its reports say of this cook. An oven without it has done nothing for it. */
const judgeCook =
  (isDone: (cook: CookingSession) => boolean) =>
  (sessionId: string): IsDone =>
  ({ cooking_sessions = [] }) =>
    cooking_sessions.some((cook) => String(cook.session_id) === sessionId && isDone(cook));

const isInState = (state: string) => judgeCook((cook) => cook.state === state);

const waits: readonly unknown[] = [
  StateReason.WAITING_APPLIANCE_START,
  StateReason.WAITING_FOOD_INSERTION,
  StateReason.EXTEND_WAITING_FOOD_INSERTION,
  StateReason.WAITING_FOOD_REMOVAL,
  StateReason.WAITING_NOTIF_ACK,
  StateReason.EXTEND_WAITING_NOTIF_ACK,
  StateReason.WAITING_APPLIANCE_RESUME,
];

/** How long the oven still waits for somebody. */
const getPatience = ({ state_notification, state_remaining_time }: CookingSession = {}) =>
  state_notification?.ack_remaining_time ?? state_remaining_time ?? 0;

export const hasCook = judgeCook(() => true);
export const hasGoneOn = judgeCook(({ state_reason }) => !waits.includes(state_reason));
export const cooksOn = isInState(SessionCookingState.COOKING);
export const keepsWarm = isInState(SessionCookingState.KEEP_WARM);
export const waitsLonger = (before: CookingSession | undefined, sessionId: string): IsDone =>
  judgeCook((cook) => getPatience(cook) > getPatience(before))(sessionId);

const preheating: readonly unknown[] = [ApplianceSessionState.PREHEAT, ApplianceSessionState.PREHEAT_DONE];
export const hasSkippedPreheat =
  (sessionId: string): IsDone =>
  (oven) =>
    hasCook(sessionId)(oven) && !preheating.includes(oven.appliance_session?.state);

type Fields = Readonly<Record<string, unknown>>;

/** Ovens have numbers for what is on or off, and leave out what is 0. */
const contains = (settings: Fields, updates: Fields): boolean =>
  Object.entries(updates).every(([name, value]) =>
    value && typeof value === 'object'
      ? contains((settings[name] ?? {}) as Fields, value as Fields)
      : Number(settings[name] ?? 0) === Number(value ?? 0),
  );

interface Edit {
  /** The function that is changed; none for what belongs to the whole cook. */
  methodId?: string;
  updates: object;
}
export const hasSettings = ({ methodId, updates }: Edit, sessionId: string): IsDone =>
  judgeCook(({ settings = {} }) => {
    const method = settings.cooking_methods?.find(({ method_id }) => method_id === methodId);
    return contains({ ...(methodId ? method : settings) }, updates as Fields);
  })(sessionId);
export const isWithoutMethod = (methodId: string, sessionId: string): IsDone =>
  judgeCook(({ settings }) => !settings?.cooking_methods?.some(({ method_id }) => method_id === methodId))(
    sessionId,
  );
