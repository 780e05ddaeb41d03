import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import { PRESSED_OPACITY } from '@/ui/design/controls/PressableBox';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import { type AnyIconName, DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';

export interface LabelCardProps {
  icon?: AnyIconName;
  iconColor?: ColorName;
  /** Replaces the icon. */
  iconComponent?: ReactNode;
  /** A number on the icon; 0 shows none. */
  iconCount?: number;
  /** Shows a dot on the icon. Screen readers read this text for the dot. */
  badge?: string;
  title?: string;
  textColor?: ColorName;
  onPress?: () => void;
}

const ICON_SIZE = 24;
const ASPECT_RATIO = 1.46;

/** Card with an icon. A press opens the topic that it names. Put several cards into a `LabelCardRow`. */
export const LabelCard = memo(function LabelCard({
  icon,
  iconColor = 'text',
  iconComponent,
  iconCount,
  badge,
  title,
  textColor = 'text',
  onPress,
}: LabelCardProps) {
  const styles = useCardStyles();
  const lines = useLineLimit();
  const badgeText = iconCount || badge;
  return (
    <PressableOpacity
      aria-label={badgeText ? `${title}, ${badgeText}` : undefined}
      onPress={onPress}
      activeOpacity={PRESSED_OPACITY}
      style={styles.card}
    >
      <View>
        <DeprecatedIcon
          name={icon}
          size={ICON_SIZE}
          color={iconColor}
          iconComponent={iconComponent}
          count={iconCount}
        />
        {badge && <View testID="badge" style={styles.badge} />}
      </View>
      <Typography color={textColor} textAlign="center" numberOfLines={lines(2)}>
        {title}
      </Typography>
    </PressableOpacity>
  );
});

/** Places as many cards side by side as fit, with the margins of a page. */
export function LabelCardRow({ children }: { children: ReactNode }) {
  return <View style={useCardStyles().row}>{children}</View>;
}

const SCROLL_BAR_WIDTH = 16;

/** With enlarged texts, each card is as wide as two normal ones. */
const useCardStyles = () => useStyles({ isEnlarged: useHasLargeTexts() });

const useStyles = makeStyles((theme, { isEnlarged }: { isEnlarged: boolean }) => {
  const { colors, spacing, deviceInfo, dimensions } = theme;
  const getWidth = (columns: number) =>
    Math.floor((dimensions.deviceWidth - (columns + 1) * spacing.sm) / columns);
  const columns = deviceInfo.isTablet ? 4 : 2;
  const width = getWidth(isEnlarged ? columns / 2 : columns);
  return {
    row: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm, paddingHorizontal: spacing.sm },
    card: {
      // Leave room for a browser's scroll bar.
      flexBasis: width - SCROLL_BAR_WIDTH,
      flexGrow: 1,
      maxWidth: width,
      // Use a minimum height, so that the card grows with the user's text size.
      minHeight: getWidth(columns) / ASPECT_RATIO,
      alignItems: 'center',
      justifyContent: 'center',
      gap: spacing.s,
      padding: spacing.s,
      borderRadius: 16,
      backgroundColor: colors.bgContent,
      ...border(0.5, 'solid', colors.borderPrimary),
    },
    badge: {
      position: 'absolute',
      top: 0,
      right: 0,
      width: spacing.s,
      height: spacing.s,
      borderRadius: spacing.s / 2,
      backgroundColor: colors.danger,
    },
  };
});
