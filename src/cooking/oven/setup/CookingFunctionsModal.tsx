import type { CookingFunction } from '@/base/catalogue/cookingFunctions';
import { useTranslation } from '@/i18n/useTranslation';
import { ListCard } from '@/ui/design/controls/listCard/ListCard';
import { DrawerScrollView } from '@/ui/design/legacy/drawer/drawerScrollViews';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Modal } from '@/ui/shared/dialogs/Modal';

interface Props {
  isOpen: boolean;
  title: string;
  cookingFunctions: readonly CookingFunction[];
  onClose: () => void;
  onFunctionPress: (entry: CookingFunction) => void;
}

const SNAP_POINTS = ['90%'];

export function CookingFunctionsModal({ cookingFunctions, onClose, onFunctionPress, ...modal }: Props) {
  const { t } = useTranslation('screens', { keyPrefix: 'toafCookingFunctionSet' });
  const styles = useStyles();
  return (
    <Modal
      {...modal}
      onClose={onClose}
      disableBottomSheetView={true}
      enableDynamicSizing={false}
      snapPoints={SNAP_POINTS}
      buttons={[{ children: t('cancelModal'), variant: 'transparent', size: 'large', onPress: onClose }]}
    >
      <DrawerScrollView
        showsVerticalScrollIndicator={false}
        style={styles.list}
        contentContainerStyle={styles.functions}
      >
        {cookingFunctions.map((entry) => (
          <ListCard
            key={entry.cooking_method}
            title={t(`common:ovenMethod.${entry.cooking_method}`)}
            icon={{ name: entry.icon }}
            containerStyle={styles.card}
            onPress={() => onFunctionPress(entry)}
          />
        ))}
      </DrawerScrollView>
    </Modal>
  );
}

const useStyles = makeStyles(({ colors, spacing }) => ({
  list: { flex: 1 },
  functions: { gap: spacing.s },
  card: { backgroundColor: colors.surfaceSecondaryCard },
}));
