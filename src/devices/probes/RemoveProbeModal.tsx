/*
 * Asks before removing a probe and then follows the outcome of the command. Pressing the button
 * sends the removal with a request id, while the outcome hook supplies the busy state and the
 * error and receives onRemoveSuccess. The press itself doesn't close the dialog, so a failure can
 * be shown in it.
 */
import { useHubCommandOutcome } from '@/devices/management/useHubCommandOutcome';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector } from '@/state/access/hooks';
import { distinctNameSelector } from '@/state/device/selectors';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { ModalComponent } from '@/ui/design/legacy/ModalComponent';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';
import { useProbeRemoval } from './useProbeRemoval';

/** Asks for confirmation before a probe is removed from its hub and the account. The probe's cook ends, too. */
export function RemoveProbeModal({ deviceId, probe, onRemoveSuccess }: DialogProps['RemoveProbeModal']) {
  const { address = '', number } = probe;
  const { t } = useTranslation('portal', { keyPrefix: 'removeProbeModal' });
  const hide = useDialogHide();
  const hubName = useAppSelector((state) => distinctNameSelector(state, { deviceId }));
  const removeProbe = useProbeRemoval(deviceId);
  const { makeRequestId, isBusy, error } = useHubCommandOutcome({ deviceId, onDone: onRemoveSuccess });

  return (
    <ModalComponent
      title={t('title', { number })}
      subTitle={hubName}
      description={t('description', { number })}
      error={error}
      buttons={[
        { text: t('cancel'), color: 'neutral', onPress: hide },
        {
          text: t('remove'),
          color: 'danger',
          disabled: isBusy,
          loading: isBusy,
          // makeRequestId runs on the press, not during rendering, so another try after an error
          // calls it afresh.
          onPress: () => removeProbe(address, makeRequestId()),
        },
      ]}
    />
  );
}
