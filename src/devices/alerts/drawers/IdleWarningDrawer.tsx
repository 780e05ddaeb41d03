/*
 * Shows a countdown to the end of an idle cook, with a button that asks the oven to go on waiting.
 * The session, the time of its report and the subtitle come from useOvenCook, which also closes
 * the drawer when the cook is over. Users who may not control the cook get a button that merely
 * closes the drawer.
 */
import { memo } from 'react';
import { StateReason } from '@/base/catalogue/ovenStates';
import { hasExtendedWait } from '@/devices/cooks/commands/ovenChecks';
import { useTrackedCommands } from '@/devices/cooks/commands/useTrackedCommands';
import { useCanEndCook } from '@/devices/sharing/useCanEndCook';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { isReachableSelector } from '@/state/device/reachability';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { CookEndingTimer } from './CookEndingTimer';
import { useOvenCook } from './useOvenCook';
import { WarningDrawer } from './WarningDrawer';

/** Asks whether the user is still there. If nobody responds, the oven ends the cook. */
export const IdleWarningDrawer = memo(function IdleWarningDrawer({
  sessionId,
  deviceId,
}: DialogProps['IdleWarningDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'globalErrorDrawer.idleWarning' });
  const hide = useDialogHide();
  const { delayCook } = useSliceActions('Device');
  const { session, timestamp, subtitle } = useOvenCook(sessionId);
  const isConnected = useAppSelector((state) => isReachableSelector(state, { deviceId }));
  // The answer button has no closeOnPress. The drawer stays open with the button disabled while
  // the command is busy, and hide runs once the command counts as done.
  const { follow, isBusy } = useTrackedCommands(deviceId, { onDone: hide });
  const canRespond = useCanEndCook({ deviceId, sessionId });

  // While the oven waits for an acknowledgement, the countdown uses the time left for that.
  // Otherwise it uses the time left in the current state.
  const needsConfirmation = session.state_reason === StateReason.EXTEND_WAITING_NOTIF_ACK;
  const remainingTime = needsConfirmation
    ? session.state_notification?.ack_remaining_time
    : session.state_remaining_time;

  // The check for success is built from the session as it is at the press, so later reports can be
  // compared with it. The ID that follow returns ties the command to its response.
  const answer = () =>
    delayCook({ deviceId, sessionId, requestId: follow(hasExtendedWait(session, sessionId)) });
  return (
    <WarningDrawer
      title={t('title')}
      subtitle={subtitle}
      buttons={[
        canRespond
          ? {
              children: t('button'),
              variant: 'primary',
              disabled: isBusy || !isConnected,
              onPress: answer,
            }
          : { children: t('portal:endCookModal.gotIt'), variant: 'transparent', closeOnPress: true },
      ]}
    >
      <CookEndingTimer remainingTime={remainingTime ?? 0} processTimestamp={timestamp} origin="idleWarning" />
    </WarningDrawer>
  );
});
