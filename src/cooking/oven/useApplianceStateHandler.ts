import { useEffect, useEffectEvent } from 'react';
import { APPLIANCE_COOKING_STATE, ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { useCookingHistory } from '@/devices/cooks/useCookingHistory';
import { useAppSelector } from '@/state/access/hooks';
import type { CommandStatus } from '@/state/commandCenter/types';
import {
  applianceStateSelector,
  isCookEndingSelector,
  localAckTimerSelector,
  processSessionIdSelector,
} from '@/state/process/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useStableCallback } from '@/ui/shared/useStableCallback';

interface Props {
  deviceId: string;
  /** Whether the screen shows a cook of the appliance. */
  hasActiveCook: boolean;
  /** Whether the screen is in front. If not, it ignores changes of the oven's state, and doesn't handle them later. */
  isFocused?: boolean;
  /** Outcome of the start command. Only set on the screen that sent it. */
  startCookResponse?: Partial<CommandStatus>;
  /**
   * Called for each state in which the oven has the cook, including preheating and pauses. A recipe must advance only
   * at the first call for a cook.
   */
  onSuccess?: () => void;
}

/**
 * Follows an oven after a cook was sent. It asks the user to press Start if the oven waits for that, notifies the
 * screen when the oven cooks, and adds the cook to the history.
 */
export function useApplianceStateHandler({
  deviceId,
  hasActiveCook,
  isFocused = true,
  startCookResponse,
  onSuccess,
}: Props): void {
  const sessionId = useAppSelector((root) => processSessionIdSelector(root, { deviceId }));
  const props = { processId: sessionId };
  const state = useAppSelector((root) => applianceStateSelector(root, props));
  const isUnconfirmed = useAppSelector((root) => !!localAckTimerSelector(root, props));
  const { handlePostHistory } = useCookingHistory({ deviceId, sessionId });

  const hasBegun =
    !!startCookResponse?.data && APPLIANCE_COOKING_STATE.includes(state ?? '') && !isUnconfirmed;
  useEffect(() => {
    if (hasBegun) handlePostHistory();
  }, [hasBegun, handlePostHistory]);

  // While the user ends a cook, this screen may already be preparing the next one.
  const isEnding = useAppSelector((root) => isCookEndingSelector(root, { sessionId }));
  const isFollowing = hasActiveCook && isFocused && !isEnding;
  // The drawer notifies only screens that don't follow the oven. The others already react to the oven's state.
  const handleDrawerSuccess = useStableCallback(() => {
    if (!isFollowing) onSuccess?.();
  });
  const handleStateChange = useEffectEvent((next = '') => {
    if (!isFollowing) return;
    if (next === ApplianceSessionState.ATTENDED_BLOCK) {
      const shouldPostHistory = !startCookResponse;
      modalPortal.show('AttendedCookDrawer', { deviceId, shouldPostHistory, onSuccess: handleDrawerSuccess });
    } else if (APPLIANCE_COOKING_STATE.includes(next) || next === ApplianceSessionState.PAUSE) {
      onSuccess?.();
    }
  });
  useEffect(() => handleStateChange(state), [state]);
}
