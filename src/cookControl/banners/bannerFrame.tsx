import type { ReactNode } from 'react';
import { View } from 'react-native';
import { useSpokenNames } from '@/i18n/useSpokenNames';
import { Icon } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { HIT_SLOP } from '@/ui/design/tokens/touch';

export const PICTURE_HEIGHT = 64;

/** The box of a banner: a picture, texts with a button, and the way to close it. */
export function BannerFrame({
  picture,
  minHeight,
  onClose,
  children,
}: {
  picture?: ReactNode;
  minHeight?: number;
  /** Without it the banner closes by itself. */
  onClose?: () => void;
  children: ReactNode;
}) {
  const styles = useStyles();
  const speak = useSpokenNames();
  return (
    <View style={[styles.banner, { minHeight }]}>
      {picture}
      <View style={styles.texts}>{children}</View>
      {onClose && (
        <PressableOpacity
          aria-label={speak('close')}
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
