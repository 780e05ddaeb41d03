import { useTranslation } from '@/i18n/useTranslation';
import { useDialogHide } from '@/ui/design/controls/drawer/dialogHide';
import { ModalComponent, type ModalComponentProps } from '@/ui/design/legacy/ModalComponent';
import { useGuestCook } from '../useGuestCook';

interface Props {
  /** Key of the dialog's texts in the translations. */
  texts: 'removeInviteModal' | 'revokeAccessModal' | 'revokeMultipleAccessModal';
  /** IDs of the shared devices whose sharing will end. */
  shareIds: readonly string[];
  email: string;
  deviceName: string;
  error: string | undefined;
  isBusy: boolean;
  onConfirm: () => void;
}

/**
 * Sizes of the dialog, with the maximum length of the question for each, in characters. Long names and email addresses
 * must be readable as a whole.
 */
const roomFor: [size: ModalComponentProps['size'], characters: number][] = [
  ['small', 100],
  ['medium', 240],
];

/** Asks for confirmation before users lose access to an appliance. */
export function AccessRemovalQuestion({
  texts,
  shareIds,
  email,
  deviceName,
  error,
  isBusy,
  onConfirm,
}: Props) {
  const { t } = useTranslation('portal', { keyPrefix: `deviceSharing.${texts}` });
  const { t: tSharing } = useTranslation('portal', { keyPrefix: 'deviceSharing' });
  const hide = useDialogHide();
  const running = useGuestCook(shareIds);
  const question = t('description', { deviceName, email });
  const description = running
    ? `${question} ${tSharing('runningCook', { ...running, context: running.cook && 'named' })}`
    : question;
  const [size] = roomFor.find(([, characters]) => description.length <= characters) ?? ['large'];
  return (
    <ModalComponent
      size={size}
      title={t('title')}
      description={description}
      error={error}
      buttons={[
        { text: t('cancel'), color: 'neutral', disabled: isBusy, onPress: hide },
        { text: t('remove'), color: 'danger', disabled: isBusy, loading: isBusy, onPress: onConfirm },
      ]}
    />
  );
}
