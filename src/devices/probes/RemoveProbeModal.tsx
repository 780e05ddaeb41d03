import { useHubAnswer } from '@/devices/management/useHubAnswer';
import { useTranslation } from '@/i18n/useTranslation';
import { useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { useDevice } from '@/state/device/useDevice';
import { getProbeSession } from '@/state/process/probeCooks';
import { uniqueProcessesSelector } from '@/state/process/selectors';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { ModalComponent } from '@/ui/design/legacy/ModalComponent';
import type { DialogProps } from '@/ui/shared/modal/dialogProps';

/** Asks before a probe leaves its hub and the account. Its cook ends with it. */
export function RemoveProbeModal({ deviceId, probe, onRemoveSuccess }: DialogProps['RemoveProbeModal']) {
  const { address = '', number } = probe;
  const { t } = useTranslation('portal', { keyPrefix: 'removeProbeModal' });
  const hide = useDialogHide();
  const { endCook } = useSliceActions('Process');
  const { deregisterProbe } = useDevice({ deviceId }).deviceFunctions;
  const { makeRequestId, isBusy, error } = useHubAnswer({ deviceId, onDone: onRemoveSuccess });

  function remove() {
    const cook = getProbeSession(uniqueProcessesSelector(getStore().getState()), address);
    // An oven can cook by a hub's probe.
    if (cook?.sessionId) endCook({ deviceId: cook.deviceId || deviceId, sessionId: cook.sessionId });
    deregisterProbe({ address, requestId: makeRequestId() });
  }
  return (
    <ModalComponent
      title={t('title', { number })}
      description={t('description', { number })}
      error={error}
      buttons={[
        { text: t('cancel'), color: 'neutral', onPress: hide },
        { text: t('remove'), color: 'danger', disabled: isBusy, loading: isBusy, onPress: remove },
      ]}
    />
  );
}
