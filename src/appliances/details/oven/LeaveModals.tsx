import { useTranslation } from '@/i18n/useTranslation';
import { useSliceActions } from '@/state/access/hooks';
import { InfoModal } from '@/ui/shared/dialogs/InfoModal';

interface Props {
  isOpen: boolean;
  onClose: () => void;
  deviceId: string | undefined;
}

interface ConfirmationProps extends Omit<Props, 'deviceId'> {
  texts: 'removeModal' | 'resetModal';
  error?: string;
  onConfirm: () => void;
}

function Confirmation({ texts, onClose, onConfirm, ...rest }: ConfirmationProps) {
  const { t } = useTranslation('components', { keyPrefix: texts });
  const confirm = () => {
    onClose();
    onConfirm();
  };
  return (
    <InfoModal
      {...rest}
      onClose={onClose}
      title={t('title')}
      body={t('description')}
      buttons={[
        { children: t('button'), variant: 'destructivePrimary', size: 'large', onPress: confirm },
        { children: t('secondaryButton'), variant: 'transparent', size: 'large', onPress: onClose },
      ]}
    />
  );
}

/** Asks before an oven leaves the account. */
export function RemoveModal({ deviceId = '', ...rest }: Props) {
  const { removeDevice } = useSliceActions('Device');
  return <Confirmation {...rest} texts="removeModal" onConfirm={() => removeDevice({ deviceId })} />;
}

/** Asks before an oven forgets everything, and says why it couldn't the last time. */
export function ResetModal({ deviceId = '', ...rest }: Props & { error: string | undefined }) {
  const { resetDevice } = useSliceActions('Device');
  return <Confirmation {...rest} texts="resetModal" onConfirm={() => resetDevice({ deviceId })} />;
}
