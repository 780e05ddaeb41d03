import { memo, useEffect, useEffectEvent, useState } from 'react';
import { thermometerTypes } from '@/base/catalogue/appliances';
import { useTranslation } from '@/i18n/useTranslation';
import type { ApplianceRequestState } from '@/state/access/applianceRequestState';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { getStore } from '@/state/access/store';
import { distinctNameSelector, modelNumberSelector } from '@/state/device/selectors';
import { useErrorTranslation } from '@/state/hooks/useErrorTranslation';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { ModalComponent } from '@/ui/design/legacy/ModalComponent';

interface Props {
  deviceId: string;
  /** Called when the dialog has closed. */
  onSuccess?: () => void;
}

interface ConfirmationProps extends Props {
  texts: 'removeModal' | 'resetModal';
  request: ApplianceRequestState | undefined;
  onConfirm: (payload: { deviceId: string }) => void;
}

function Confirmation({ deviceId, onSuccess, texts, request, onConfirm }: ConfirmationProps) {
  const { t } = useTranslation('components', { keyPrefix: texts });
  const translateError = useErrorTranslation();
  const hide = useDialogHide();
  // Keep these values from the start, because the appliance disappears from the store before the dialog closes.
  const [isHub] = useState(() =>
    thermometerTypes.includes(modelNumberSelector(getStore().getState(), { deviceId })),
  );
  const [name] = useState(() => distinctNameSelector(getStore().getState(), { deviceId }));
  const [earlier] = useState(request);
  const { loading, data, error } = (request !== earlier && request?.deviceId === deviceId && request) || {};

  const isDone = Boolean(data);
  useEffect(() => {
    if (isDone) hide();
  }, [isDone, hide]);
  const notifySuccess = useEffectEvent(() => {
    if (isDone) onSuccess?.();
  });
  useEffect(() => () => notifySuccess(), []);

  return (
    <ModalComponent
      size="large"
      title={t('title')}
      subTitle={name}
      description={t(isHub ? 'hubDescription' : 'description')}
      error={error ? translateError(error) : undefined}
      buttons={[
        { text: t('secondaryButton'), color: 'neutral', disabled: loading, onPress: hide },
        {
          text: t('button'),
          color: 'danger',
          disabled: loading,
          loading,
          onPress: () => onConfirm({ deviceId }),
        },
      ]}
    />
  );
}

export const RemoveDeviceModal = memo(function RemoveDeviceModal(props: Props) {
  const request = useAppSelector((state) => state.Device.removeDeviceState);
  const { removeDevice } = useSliceActions('Device');
  return <Confirmation {...props} texts="removeModal" request={request} onConfirm={removeDevice} />;
});

export const ResetDeviceModal = memo(function ResetDeviceModal(props: Props) {
  const request = useAppSelector((state) => state.Device.resetDeviceState);
  const { resetDevice } = useSliceActions('Device');
  return <Confirmation {...props} texts="resetModal" request={request} onConfirm={resetDevice} />;
});
