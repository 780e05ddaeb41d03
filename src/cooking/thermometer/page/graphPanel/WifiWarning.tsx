/*
 * Shows a centred tag that opens a drawer with an explanation when pressed.
 */
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { Tag } from '@/ui/design/controls/Tag';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

/** Warns that the cloud doesn't save measurements that are sent over Bluetooth. */
export function WifiWarning() {
  const { t } = useTranslation('components', { keyPrefix: 'thermometerActiveCook' });
  // Kept as an object, because `t` already belongs to the tag's own texts, which have another
  // namespace.
  const drawer = useTranslation('portal', { keyPrefix: 'graphMayNotBeSaved' });
  // The texts are translated when the tag is pressed. The button needs no handler of its own,
  // since `closeOnPress` closes the drawer.
  const explain = () =>
    modalPortal.show('InfoDrawer', {
      title: drawer.t('title'),
      bodyText: drawer.t('description'),
      buttons: [{ children: drawer.t('button'), variant: 'transparent', closeOnPress: true }],
    });
  return (
    <View style={{ alignItems: 'center' }}>
      <Tag
        title={t('graphDataMayNotSave')}
        leftIcon={{ name: 'infoSquare', color: 'textPrimary' }}
        contentColor="textSecondary"
        onPress={explain}
      />
    </View>
  );
}
