import { SMART_COOKER_CATEGORY, SMART_THERMOMETER_CATEGORY } from '@/base/catalogue/appliances';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { deviceIsDoneCooking } from '@/base/catalogue/cookerStatus';
import { hasOtaFailed, OtaStatus } from '@/base/catalogue/statusCodes';
import { ClientStatus } from '@/state/wifi/types';

/** What the banner's button does; each is the key of its name. */
export type PressStep =
  | 'explainClock'
  | 'updateApp'
  | 'connectCloud'
  | 'reconnect'
  | 'closeCook'
  | 'retryUpdate'
  | 'confirmUpdate'
  | 'goOn'
  | 'askToEnd'
  | 'endCook'
  | 'registerProbes'
  | 'setCook';

export interface PressFacts {
  categoryId: string;
  hasTimeDrift: boolean;
  appUpdateNeeded: boolean;
  clientStatus: ClientStatus;
  /** Whether commands reach the appliance. */
  isConnected: boolean;
  otaStatus: number | null;
  /** Unknown until the appliance has reported it. */
  operatingState: number | undefined;
  isRunning: boolean;
  /** The app follows a cook of the appliance. */
  hasSession: boolean;
  /** A guided recipe holds the cooker, and whether it is this phone's. */
  isLinked: boolean;
  isGuidedHere: boolean;
  /** Whether the cook is the user's to end. */
  showEndCook: boolean;
  hasProbes: boolean;
}

/** The way out of what the banner tells, the first that fits; nothing where there is none. */
export function getPressStep(facts: PressFacts): PressStep | undefined {
  const { categoryId, clientStatus, otaStatus } = facts;
  const isCooker = categoryId === SMART_COOKER_CATEGORY;
  if (!isCooker && categoryId !== SMART_THERMOMETER_CATEGORY) return undefined;
  if (isCooker && facts.hasTimeDrift) return 'explainClock';
  if (facts.appUpdateNeeded) return 'updateApp';
  if (clientStatus === ClientStatus.DISCONNECTED) return 'connectCloud';
  // An appliance that is being updated restarts by itself, and takes no cook meanwhile.
  if (otaStatus === OtaStatus.LOADING && !facts.isRunning) return undefined;
  if (isCooker && !facts.isConnected) return 'reconnect';
  if (isCooker && deviceIsDoneCooking(facts.operatingState)) {
    if (facts.showEndCook) return 'closeCook';
    // A guest leaves it to others to put away what is done, and may cook all the same.
    return facts.isLinked ? undefined : 'setCook';
  }
  if (hasOtaFailed(otaStatus)) return 'retryUpdate';
  if (otaStatus === OtaStatus.SUCCESS) return 'confirmUpdate';
  if (isCooker) return getCookStep(facts);
  return facts.hasProbes ? undefined : 'registerProbes';
}

/** A person who only looks on changes nothing of somebody else's cook. */
function getCookStep(facts: PressFacts): PressStep | undefined {
  const { showEndCook } = facts;
  if (facts.operatingState === OPERATING_STATE.PREHEAT_DONE) return showEndCook ? 'goOn' : undefined;
  // The question itself knows whether the person may end the cook, and says so.
  if (facts.hasSession) return 'askToEnd';
  if (facts.isLinked && !facts.isGuidedHere) return undefined;
  if (facts.isRunning) return showEndCook ? 'endCook' : undefined;
  // A cooker that has not said what it does may be cooking.
  return facts.operatingState === undefined ? undefined : 'setCook';
}
