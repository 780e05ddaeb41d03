import { useHubAnswer } from '@/devices/management/useHubAnswer';
import { useTranslation } from '@/i18n/useTranslation';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { ModalComponent } from '@/ui/design/legacy/ModalComponent';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { useProbeRemoval } from './useProbeRemoval';

/** Asks before a probe leaves its hub and the account. Its cook ends with it. */
export function RemoveProbeModal({ deviceId, probe, onRemoveSuccess }: DialogProps['RemoveProbeModal']) {
  const { address = '', number } = probe;
  const { t } = useTranslation('portal', { keyPrefix: 'removeProbeModal' });
  const hide = useDialogHide();
  const removeProbe = useProbeRemoval(deviceId);
  const { makeRequestId, isBusy, error } = useHubAnswer({ deviceId, onDone: onRemoveSuccess });

  return (
    <ModalComponent
      title={t('title', { number })}
      description={t('description', { number })}
      error={error}
      buttons={[
        { text: t('cancel'), color: 'neutral', onPress: hide },
        {
          text: t('remove'),
          color: 'danger',
          disabled: isBusy,
          loading: isBusy,
          onPress: () => removeProbe(address, makeRequestId()),
        },
      ]}
    />
  );
}
