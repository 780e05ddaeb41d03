import { useEffect, useState } from 'react';
import { getServiceErrorText } from '@/i18n/getErrorText';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { processSessionIdSelector } from '@/state/process/selectors';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { ModalComponent } from '@/ui/design/legacy/ModalComponent';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { useDeviceSharing } from './useDeviceSharing';

/** Asks for confirmation before the user leaves a cook that somebody else shares with them. */
export function LeaveCookModal({ deviceId, sessionId }: DialogProps['LeaveCookModal']) {
  const { t } = useTranslation('portal', { keyPrefix: 'leaveCookModal' });
  const hide = useDialogHide();
  const current = useAppSelector((state) => processSessionIdSelector(state, { deviceId }));
  // Id of the cook that the user is asked about. It stays the same, even if the next cook starts while the dialog is
  // open.
  const [initialSessionId] = useState(sessionId ?? current);
  const { handleLeaveCook, cookLeaveResult, isLoadingSessionsCookingHistory } = useDeviceSharing({
    deviceId,
    sessionId: initialSessionId,
  });
  const { data, error, loading } = cookLeaveResult;
  useEffect(() => {
    if (data) hide();
  }, [data, hide]);
  return (
    <ModalComponent
      size="small"
      title={t('title')}
      description={t('description')}
      error={getServiceErrorText(error)}
      buttons={[
        { text: t('notNow'), onPress: hide },
        {
          text: t('leave'),
          color: 'error',
          // Disabled until the cook's record has arrived, which is needed to leave the cook.
          disabled: loading || isLoadingSessionsCookingHistory,
          loading,
          onPress: handleLeaveCook,
        },
      ]}
    />
  );
}
