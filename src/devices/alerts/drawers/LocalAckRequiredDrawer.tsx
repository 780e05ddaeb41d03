/*
 * Shows how long the oven still waits for a confirmation on the spot, and offers to end the cook
 * to users who may do so. The countdown and the closing of the drawer both depend on the session's
 * local_ack_timer, which arrives through useOvenCook. Confirming isn't possible from here.
 */
import { memo, useEffect } from 'react';
import { useCanEndCook } from '@/devices/sharing/useCanEndCook';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { isReachableSelector } from '@/state/device/reachability';
import type { DrawerButton } from '@/ui/design/controls/drawer/DrawerFooter';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { Typography } from '@/ui/design/theme/Typography';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { CookEndingTimer } from './CookEndingTimer';
import { useOvenCook } from './useOvenCook';
import { WarningDrawer } from './WarningDrawer';

/** Says that a cook started remotely must be confirmed at the oven itself. */
export const LocalAckRequiredDrawer = memo(function LocalAckRequiredDrawer({
  sessionId,
  deviceId,
}: DialogProps['LocalAckRequiredDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'globalErrorDrawer.localAckRequired' });
  const hide = useDialogHide();
  const { endCook } = useSliceActions('Process');
  const { session, timestamp, subtitle } = useOvenCook(sessionId);
  const isConnected = useAppSelector((state) => isReachableSelector(state, { deviceId }));
  const mayEnd = useCanEndCook({ deviceId, sessionId });
  // A timer of 0 and a missing timer both mean that the oven isn't waiting.
  const isWaiting = !!session.local_ack_timer;
  // Closes the drawer once the wait is over, for example because somebody confirmed at the oven
  // while the cook goes on. useOvenCook wouldn't close it then, as it reacts to the end of the
  // cook.
  useEffect(() => {
    if (!isWaiting) hide();
  }, [isWaiting, hide]);

  // The drawer closes at the press and doesn't wait for the oven's response. An unreachable oven
  // couldn't receive the command, so the button is disabled then.
  const endButton: DrawerButton = {
    children: t('endCook'),
    variant: 'destructiveSecondaryOnSurface',
    disabled: !isConnected,
    closeOnPress: true,
    onPress: () => endCook({ deviceId, sessionId }),
  };
  return (
    <WarningDrawer
      title={t('title')}
      subtitle={subtitle}
      buttons={[
        ...(mayEnd ? [endButton] : []),
        { children: t('gotIt'), variant: 'transparent', closeOnPress: true },
      ]}
    >
      <CookEndingTimer
        remainingTime={session.local_ack_timer ?? 0}
        processTimestamp={timestamp}
        origin="localAckRequired"
        ovenName={subtitle}
      />
      <Typography variant="headline" color="textDestructiveSecondary" textAlign="center">
        {t('subBody')}
      </Typography>
    </WarningDrawer>
  );
});
