/*
 * Shows a pressable card that says there is no graph, and explains more in a drawer when pressed.
 * The card takes no props; it gets its own texts and those of the drawer from the translations.
 */
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { Icon } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { modalPortal } from '@/ui/shared/modal/modalPortal';

/** Shown instead of a graph if there are no measurements. */
export function GraphNotAvailableCard() {
  const { t } = useTranslation('components', { keyPrefix: 'graphNotAvailable' });
  // Both namespaces use the same prefix and share the keys title and description. This translator
  // stays whole, as drawer.t, so that the drawer's texts aren't mixed up with the card's.
  const drawer = useTranslation('portal', { keyPrefix: 'graphNotAvailable' });
  const styles = useStyles();
  // Translates at the moment of the press and hands over finished texts, so the drawer doesn't
  // need to know these translation keys.
  const explain = () =>
    modalPortal.show('InfoDrawer', {
      title: drawer.t('title'),
      bodyText: drawer.t('description'),
      buttons: [{ children: drawer.t('button'), variant: 'transparent', closeOnPress: true }],
    });
  return (
    <PressableOpacity onPress={explain} style={styles.card}>
      <Icon name="infoSquare" size={32} color="textPrimary" />
      <View style={styles.texts}>
        <Typography variant="headline">{t('title')}</Typography>
        <Typography variant="footnote" color="textAccent">
          {t('description')}
        </Typography>
      </View>
    </PressableOpacity>
  );
}

/**
 * The texts take the width that the icon leaves and wrap within it.
 */
const useStyles = makeStyles(({ colors, spacing }) => ({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    margin: spacing.sm,
    padding: spacing.sm,
    borderWidth: 0.5,
    borderColor: colors.borderPrimary,
    borderRadius: spacing.radiiCornerRadius,
  },
  texts: { flex: 1 },
}));
