import { OPERATING_WARNING } from '@/base/catalogue/cookerCodes';
import {
  ApplianceSessionState,
  SessionCookingState,
  SessionProbeStatus,
  StateReason,
} from '@/base/catalogue/ovenStates';
import { VALID_COOK_TIME_LIMIT_SEC } from '@/base/catalogue/probeDisplay';
import type { CookProcess } from '@/state/process/types';

/** What makes a cook that stands still a paused one: something that somebody near the oven has to put right. */
export const validOperatingWarnings: readonly (number | undefined)[] = [
  OPERATING_WARNING.DOOR_OPEN,
  OPERATING_WARNING.DOOR_CLOSE,
  OPERATING_WARNING.IDLE_WARNING,
  OPERATING_WARNING.PROBE_WARNING,
];

/** With one of these a probe doesn't steer its cook. */
const probeFailures: readonly (number | undefined)[] = [
  SessionProbeStatus.LOST_COMM,
  SessionProbeStatus.ERROR,
  SessionProbeStatus.OVERHEAT,
];

/** What an oven's reports say of its cook. */
export function readActiveCook({ applianceSession, cookingSessions }: CookProcess = {}) {
  const cook = cookingSessions?.[0] ?? {};
  const { cooking_methods: methods = [], probe } = cook.settings ?? {};
  const isWaiting =
    cook.state === SessionCookingState.PAUSE ||
    cook.state_reason === StateReason.EXTEND_WAITING_FOOD_INSERTION;
  // The oven's own time is that of its method, which a probe makes pointless.
  const isOvensTime = applianceSession?.state !== ApplianceSessionState.DONE && !probe?.probe_address;
  const { state_remaining_time: time = 0 } = (isOvensTime ? applianceSession : cook) ?? {};
  return {
    isPaused: isWaiting && validOperatingWarnings.includes(cook.operating_warning),
    isProbeActive: !!probe?.probe_address && !probeFailures.includes(cook.probe_status as number | undefined),
    /** The method that runs. */
    currentCookSetting: methods.find(({ method_id }) => method_id === cook.method_id) ?? methods[0],
    /** Seconds that were left of the oven's state when it reported; 0 when it doesn't know. */
    stateRemainingTime: time < VALID_COOK_TIME_LIMIT_SEC ? time : 0,
  };
}
