import { useNavigationState, useRoute } from '@react-navigation/native';
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { useFlag } from '@/state/featureFlags/useFlag';
import { useLeavingWithAppliance } from '@/state/hooks/useLeaving';
import { ScreenFooter } from '@/ui/design/controls/ScreenFooter';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';

interface Props {
  /** The oven. */
  deviceId: string;
  title: string;
  /** What is set up here can be a favourite. */
  canBeFavorite?: boolean;
  children: ReactNode;
  /** The buttons at the foot. */
  footer?: ReactNode;
}

/** The frame of the screens on which an oven's cook is set up. The first one closes the set-up, the others lead back. */
export function SetupPage({ deviceId, title, canBeFavorite = false, children, footer }: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'setupCookFooter' });
  const styles = useStyles();
  useLeavingWithAppliance(deviceId);
  const { key } = useRoute();
  const isFirst = useNavigationState(({ routes }) => routes[0]?.key === key);
  const hasFavorites = useFlag('toafFavorites') && canBeFavorite;
  return (
    <View style={styles.screen}>
      <NavBar
        title={title}
        leftComponent={isFirst ? 'closeButtonAlt' : 'backButton'}
        rightComponent={
          hasFavorites ? { icon: 'favoriteOff', accessibilityLabel: t('saveToFavorites') } : undefined
        }
        hasBorderBottom={false}
      />
      <View style={styles.body}>{children}</View>
      {footer && <ScreenFooter style={styles.footer}>{footer}</ScreenFooter>}
    </View>
  );
}

const useStyles = makeStyles(({ colors, spacing, safeAreaInsets }) => ({
  screen: { flex: 1, backgroundColor: colors.surfacePrimaryBackground },
  body: { flex: 1 },
  footer: {
    gap: spacing.s,
    paddingHorizontal: spacing.sm,
    paddingTop: spacing.s,
    paddingBottom: spacing.sm + safeAreaInsets.bottom,
  },
}));
