/*
 * Puts a navigation bar, the screen's content and an optional footer into one column. The position
 * of the current route in its navigator decides which button the bar gets, and
 * `useCloseScreenWithAppliance` ties the screen to the given device. `OvenManualToast` is one of
 * the screens that pass their content as `children`.
 */
import { useNavigationState, useRoute } from '@react-navigation/native';
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/useTranslation';
import { useFlag } from '@/state/featureFlags/useFlag';
import { useCloseScreenWithAppliance } from '@/state/hooks/useCloseScreenWhen';
import { ScreenFooter } from '@/ui/design/controls/ScreenFooter';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';

interface Props {
  deviceId: string;
  title: string;
  /** Whether the settings can be saved as a favourite. */
  canBeFavorite?: boolean;
  children: ReactNode;
  /**
   * The bottom safe area is added in the footer's style, so without a footer this frame leaves no
   * room for it.
   */
  footer?: ReactNode;
}

/** Frame of the screens that set up an oven's cook. The first screen has a Close button, the others a Back button. */
export function SetupPage({ deviceId, title, canBeFavorite = false, children, footer }: Props) {
  const { t } = useTranslation('components', { keyPrefix: 'setupCookFooter' });
  const styles = useStyles();
  useCloseScreenWithAppliance(deviceId);
  const { key } = useRoute();
  // Compares keys because a key belongs to one route, whereas a screen's name can occur more than
  // once in a navigator.
  const isFirst = useNavigationState(({ routes }) => routes[0]?.key === key);
  // `useFlag` stands before `&&` so that the hook runs on every render. In the reverse order, its
  // call would depend on `canBeFavorite`.
  const hasFavorites = useFlag('toafFavorites') && canBeFavorite;
  return (
    <View style={styles.screen}>
      <NavBar
        title={title}
        leftComponent={isFirst ? 'closeButton' : 'backButton'}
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
