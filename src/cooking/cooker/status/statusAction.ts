import { SMART_COOKER_CATEGORY, SMART_THERMOMETER_CATEGORY } from '@/base/catalogue/appliances';
import { OPERATING_STATE } from '@/base/catalogue/cookerCodes';
import { deviceIsDoneCooking } from '@/base/catalogue/cookerStatus';
import { hasOtaFailed, OtaStatus } from '@/base/catalogue/statusCodes';
import { ClientStatus } from '@/state/wifi/types';

/** Actions of the banner's button. Each name is also the translation key of the button's label. */
export type StatusAction =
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

export interface StatusActionData {
  categoryId: string;
  hasTimeDrift: boolean;
  appUpdateNeeded: boolean;
  clientStatus: ClientStatus;
  /** Whether commands can reach the appliance. */
  isConnected: boolean;
  otaStatus: number | null;
  /** Undefined until the appliance has reported. */
  operatingState: number | undefined;
  isRunning: boolean;
  /** Whether the app follows a cook on the appliance. */
  hasSession: boolean;
  /** Whether a guided recipe uses the cooker, and whether that recipe is on this phone. */
  isLinked: boolean;
  isGuidedHere: boolean;
  /** Whether the user may end the cook. */
  showEndCook: boolean;
  hasProbes: boolean;
}

/** Returns the action that helps with the banner's status. Undefined if there is none. */
export function getStatusAction(data: StatusActionData): StatusAction | undefined {
  const { categoryId, clientStatus, otaStatus } = data;
  const isCooker = categoryId === SMART_COOKER_CATEGORY;
  if (!isCooker && categoryId !== SMART_THERMOMETER_CATEGORY) return undefined;
  if (isCooker && data.hasTimeDrift) return 'explainClock';
  if (data.appUpdateNeeded) return 'updateApp';
  if (clientStatus === ClientStatus.DISCONNECTED) return 'connectCloud';
  // Offer nothing during an update: the appliance restarts automatically afterwards, and can't cook until then.
  if (otaStatus === OtaStatus.LOADING && !data.isRunning) return undefined;
  if (isCooker && !data.isConnected) return 'reconnect';
  if (isCooker && deviceIsDoneCooking(data.operatingState)) {
    if (data.showEndCook) return 'closeCook';
    // This user may not close the finished cook, but may start a new one unless a guided recipe uses the cooker.
    return data.isLinked ? undefined : 'setCook';
  }
  if (hasOtaFailed(otaStatus)) return 'retryUpdate';
  if (otaStatus === OtaStatus.SUCCESS) return 'confirmUpdate';
  if (isCooker) return getCookAction(data);
  return data.hasProbes ? undefined : 'registerProbes';
}

/**
 * Returns the action for the cooker's current cook, or for a new one. Undefined if the user only has view access to
 * another user's cook.
 */
function getCookAction(data: StatusActionData): StatusAction | undefined {
  const { showEndCook } = data;
  if (data.operatingState === OPERATING_STATE.PREHEAT_DONE) return showEndCook ? 'goOn' : undefined;
  // Offer to end the cook. The dialog itself checks whether the user may do this, and explains it if not.
  if (data.hasSession) return 'askToEnd';
  if (data.isLinked && !data.isGuidedHere) return undefined;
  if (data.isRunning) return showEndCook ? 'endCook' : undefined;
  // Don't offer a new cook before the cooker has reported, because it may be cooking.
  return data.operatingState === undefined ? undefined : 'setCook';
}
