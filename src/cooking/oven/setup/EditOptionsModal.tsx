import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { ListItem } from '@/ui/design/controls/ListItem';
import { Modal } from '@/ui/shared/dialogs/Modal';

interface Props {
  isOpen: boolean;
  onRemoveFunction: () => void;
  onChangeFunction: () => void;
  onChangeOrder: () => void;
  onClose: () => void;
}

/** Actions for one of a cook's two cooking functions. */
export function EditOptionsModal(props: Props) {
  const { isOpen, onRemoveFunction, onChangeFunction, onChangeOrder, onClose } = props;
  const { t } = useTranslation('screens', { keyPrefix: 'toafCookingFunctionSet' });
  const danger = 'textDestructionPrimary';
  return (
    <Modal
      isOpen={isOpen}
      title={t('moreModalTitle')}
      onClose={onClose}
      buttons={[{ children: t('cancelModal'), variant: 'transparent', size: 'large', onPress: onClose }]}
    >
      <View>
        <ListItem
          title={t('moreModalOption1')}
          titleColor={danger}
          icon={{ name: 'close', color: danger }}
          hasBorder={false}
          onPress={onRemoveFunction}
        />
        <ListItem title={t('moreModalOption2')} icon={{ name: 'editSquare' }} onPress={onChangeFunction} />
        <ListItem title={t('moreModalOption3')} icon={{ name: 'reorderSquare' }} onPress={onChangeOrder} />
      </View>
    </Modal>
  );
}
