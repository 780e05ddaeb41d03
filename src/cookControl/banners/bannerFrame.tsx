/*
 * Lays out a banner as a row: a picture, a column with the content, and an optional Close button.
 * It holds no state and only reports the press, so hiding the banner is up to the component that
 * renders it.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { Icon } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { HIT_SLOP } from '@/ui/design/tokens/touch';

/**
 * Shared with the banners, which size their pictures by it. `CookControlBanner` uses it for the
 * width as well.
 */
export const PICTURE_HEIGHT = 64;

export function BannerFrame({
  picture,
  minHeight,
  onClose,
  children,
}: {
  /**
   * With null or undefined the row starts with the texts, without a gap before them.
   */
  picture?: ReactNode;
  minHeight?: number;
  /** Undefined if the banner closes automatically. It then has no Close button. */
  onClose?: () => void;
  children: ReactNode;
}) {
  const styles = useStyles();
  const getAccessibleName = useAccessibilityNames();
  return (
    <View style={[styles.banner, { minHeight }]}>
      {picture}
      <View style={styles.texts}>{children}</View>
      {onClose && (
        <PressableOpacity
          aria-label={getAccessibleName('close')}
          onPress={onClose}
          hitSlop={HIT_SLOP}
          style={styles.close}
        >
          <Icon name="closeX" size={16} color="textPrimary" />
        </PressableOpacity>
      )}
    </View>
  );
}

/**
 * `flex: 1` gives the texts the width that is left, so long ones wrap and don't push the Close
 * button out. `flex-start` keeps a button among them from stretching to the full width. The Close
 * button aligns itself to the top, while the row centers the rest.
 */
const useStyles = makeStyles(({ colors, spacing }) => ({
  banner: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    padding: spacing.sm,
    borderRadius: spacing.radiiCornerRadius,
    backgroundColor: colors.surfaceSecondaryCard,
    ...border(0.5, 'solid', colors.borderPrimary),
  },
  texts: { flex: 1, alignItems: 'flex-start', gap: spacing.s },
  close: {
    alignSelf: 'flex-start',
    padding: spacing.xs,
    borderRadius: spacing.m,
    backgroundColor: colors.surfaceLoading50,
  },
}));
