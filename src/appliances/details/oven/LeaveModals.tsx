/*
 * Asks the user to confirm before an oven is removed from the account or reset. Both dialogs share
 * one component, which takes its texts from the given translation prefix, closes the dialog and
 * then dispatches the Device action it was given.
 */
import { useTranslation } from '@/i18n/useTranslation';
import { useAppSelector, useSliceActions } from '@/state/access/hooks';
import { distinctNameSelector } from '@/state/device/selectors';
import { InfoModal } from '@/ui/shared/dialogs/InfoModal';

interface Props {
  isOpen: boolean;
  onClose: () => void;
  deviceId: string | undefined;
}

interface ConfirmationProps extends Props {
  texts: 'removeModal' | 'resetModal';
  error?: string;
  onConfirm: () => void;
}

/**
 * The remaining props, which are the open state and an optional error, go to the dialog unchanged.
 */
function Confirmation({ texts, deviceId, onClose, onConfirm, ...rest }: ConfirmationProps) {
  const { t } = useTranslation('components', { keyPrefix: texts });
  const name = useAppSelector((state) => distinctNameSelector(state, { deviceId }));
  // Closes the dialog before the request starts, so the dialog doesn't wait for the result.
  const confirm = () => {
    onClose();
    onConfirm();
  };
  return (
    <InfoModal
      {...rest}
      onClose={onClose}
      title={t('title')}
      body={[name, t('description')].filter(Boolean).join('\n\n')}
      buttons={[
        { children: t('button'), variant: 'destructivePrimary', size: 'large', onPress: confirm },
        { children: t('secondaryButton'), variant: 'transparent', size: 'large', onPress: onClose },
      ]}
    />
  );
}

/**
 * Passes no error on, unlike the reset dialog. The request's progress and result reach the details
 * screen through the Device slice.
 */
export function RemoveModal({ deviceId = '', ...rest }: Props) {
  const { removeDevice } = useSliceActions('Device');
  return (
    <Confirmation
      {...rest}
      deviceId={deviceId}
      texts="removeModal"
      onConfirm={() => removeDevice({ deviceId })}
    />
  );
}

/** Asks for confirmation before an oven is reset to its factory settings. Also shows why the last reset failed. */
export function ResetModal({ deviceId = '', ...rest }: Props & { error: string | undefined }) {
  const { resetDevice } = useSliceActions('Device');
  return (
    <Confirmation
      {...rest}
      deviceId={deviceId}
      texts="resetModal"
      onConfirm={() => resetDevice({ deviceId })}
    />
  );
}
