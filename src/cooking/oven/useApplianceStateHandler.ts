import { useEffect, useEffectEvent } from 'react';
import { APPLIANCE_COOKING_STATE, ApplianceSessionState } from '@/base/catalogue/ovenStates';
import { useCookingHistory } from '@/devices/cooks/useCookingHistory';
import { useAppSelector } from '@/state/access/hooks';
import type { CommandStatus } from '@/state/commandCenter/types';
import {
  applianceStateSelector,
  localAckTimerSelector,
  processSessionIdSelector,
} from '@/state/process/selectors';
import { modalPortal } from '@/ui/shared/modal/modalPortal';
import { useStable } from '@/ui/shared/useStable';

interface Props {
  deviceId: string;
  /** Whether the appliance has a cook, as the screen sees it. */
  hasActiveCook: boolean;
  /** What happens behind another screen is not made up for later. */
  isFocused?: boolean;
  /** What became of the start, on the screen that asked for it. */
  startCookResponse?: Partial<CommandStatus>;
  /**
   * Called with each state in which the oven has the cook, preheating and pauses included. A recipe that moves on by
   * it does so once for each cook that it sent.
   */
  onSuccess?: () => void;
}

/**
 * Follows an oven that was asked to cook: asks somebody to go and press Start while the oven waits for that, tells the
 * screen once it cooks, and enters the cook in the history.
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

  const isFollowing = hasActiveCook && isFocused;
  // A screen that follows the oven sees for itself that somebody has pressed Start, and must not hear it twice.
  const hearFromDrawer = useStable(() => {
    if (!isFollowing) onSuccess?.();
  });
  const follow = useEffectEvent((next = '') => {
    if (!isFollowing) return;
    if (next === ApplianceSessionState.ATTENDED_BLOCK) {
      const shouldPostHistory = !startCookResponse;
      modalPortal.show('AttendedCookDrawer', { deviceId, shouldPostHistory, onSuccess: hearFromDrawer });
    } else if (APPLIANCE_COOKING_STATE.includes(next) || next === ApplianceSessionState.PAUSE) {
      onSuccess?.();
    }
  });
  useEffect(() => follow(state), [state]);
}
