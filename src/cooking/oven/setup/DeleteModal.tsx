import { useTranslation } from '@/i18n/useTranslation';
import { InfoModal } from '@/ui/shared/dialogs/InfoModal';

interface Props {
  isOpen: boolean;
  /** The method's translated name. */
  cookingMethod: string;
  onClose: () => void;
  onConfirm: () => void;
}

/** Asks for confirmation before a cooking function is removed from the cook. */
export function DeleteModal({ isOpen, cookingMethod, onClose, onConfirm }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'toafCookingFunctionSet' });
  return (
    <InfoModal
      isOpen={isOpen}
      title={t('deleteFunctionModalTitle', { cookingMethod })}
      body={t('deleteFunctionModalDescription', { cookingMethod })}
      onClose={onClose}
      buttons={[
        {
          children: t('deleteFunctionModalButton1', { cookingMethod }),
          variant: 'destructivePrimary',
          size: 'large',
          onPress: onConfirm,
        },
        { children: t('cancelModal'), variant: 'transparent', size: 'large', onPress: onClose },
      ]}
    />
  );
}
