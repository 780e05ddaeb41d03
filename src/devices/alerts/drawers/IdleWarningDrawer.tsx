import { memo } from 'react';
import { StateReason } from '@/base/catalogue/ovenStates';
import { waitsLonger } from '@/devices/cooks/commands/ovenChecks';
import { useJudgedCommands } from '@/devices/cooks/commands/useJudgedCommands';
import { useMayEndCook } from '@/devices/sharing/useMayEndCook';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { isReachableSelector } from '@/state/device/reachability';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { CookEndingTimer } from './CookEndingTimer';
import { useOvenCook } from './useOvenCook';
import { WarningDrawer } from './WarningDrawer';

/** The oven asks whether somebody is still there. */
export const IdleWarningDrawer = memo(function IdleWarningDrawer({
  sessionId,
  deviceId,
}: DialogProps['IdleWarningDrawer']) {
  const { t } = useTranslation('portal', { keyPrefix: 'globalErrorDrawer.idleWarning' });
  const hide = useDialogHide();
  const { delayCook } = useSliceActions('Device');
  const { session, timestamp, subtitle } = useOvenCook(sessionId);
  const isConnected = useAppSelector((state) => isReachableSelector(state, { deviceId }));
  const { follow, isBusy } = useJudgedCommands(deviceId, { onDone: hide });
  const mayAnswer = useMayEndCook({ deviceId, sessionId });

  const isAsked = session.state_reason === StateReason.EXTEND_WAITING_NOTIF_ACK;
  const remainingTime = isAsked
    ? session.state_notification?.ack_remaining_time
    : session.state_remaining_time;

  const answer = () => delayCook({ deviceId, sessionId, requestId: follow(waitsLonger(session, sessionId)) });
  return (
    <WarningDrawer
      title={t('title')}
      subtitle={subtitle}
      buttons={[
        mayAnswer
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
