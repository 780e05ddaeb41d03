import { memo, useEffect, useState } from 'react';
import { StateReason } from '@/base/catalogue/ovenStates';
import { getRequestId } from '@/devices/protocol/requestId';
import { useMayEndCook } from '@/devices/sharing/useMayEndCook';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { useCommandResponse } from '@/state/commandCenter/useCommandResponse';
import { isReachableSelector } from '@/state/device/reachability';
import { useErrorToast } from '@/state/hooks/useErrorToast';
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
  const { session, timestamp } = useOvenCook(sessionId);
  const isConnected = useAppSelector((state) => isReachableSelector(state, { deviceId }));
  const [requestId, setRequestId] = useState('');
  const { loading, data, error } = useCommandResponse({ deviceId, requestId });
  useErrorToast({ error, deviceId });
  useEffect(() => {
    if (data) hide();
  }, [data, hide]);

  const mayAnswer = useMayEndCook({ deviceId, sessionId });

  const isAsked = session.state_reason === StateReason.EXTEND_WAITING_NOTIF_ACK;
  const remainingTime = isAsked
    ? session.state_notification?.ack_remaining_time
    : session.state_remaining_time;

  function answer() {
    const id = getRequestId('v3');
    setRequestId(id);
    delayCook({ deviceId, sessionId, requestId: id });
  }
  return (
    <WarningDrawer
      title={t('title')}
      buttons={[
        mayAnswer
          ? {
              children: t('button'),
              variant: 'primary',
              disabled: !!loading || !isConnected,
              onPress: answer,
            }
          : { children: t('portal:endCookModal.gotIt'), variant: 'transparent', closeOnPress: true },
      ]}
    >
      <CookEndingTimer remainingTime={remainingTime ?? 0} processTimestamp={timestamp} origin="idleWarning" />
    </WarningDrawer>
  );
});
