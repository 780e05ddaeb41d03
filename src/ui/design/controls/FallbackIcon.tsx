import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, type IconName, type IconProps } from '@/ui/design/controls/Icon';
import { useTheme } from '@/ui/design/theme/ThemeProvider';

interface FallbackIconProps extends Partial<Omit<IconProps, 'name'>> {
  /** Name of the icon. If it is unknown, an empty square is shown. */
  name?: string;
  hasBadge?: boolean;
}

const BADGE_SIZE = 8;

/** A vector icon whose name comes from data, with an optional dot in its corner. */
export const FallbackIcon = memo(function FallbackIcon({
  name = '',
  size = 24,
  color = 'neutral',
  themeOverride,
  hasBadge = false,
}: FallbackIconProps) {
  const { colors } = useTheme();
  return (
    <View style={{ width: size, height: size }}>
      <Icon name={name as IconName} size={size} color={color} themeOverride={themeOverride} />
      {hasBadge && <View style={[styles.badge, { backgroundColor: colors.warning }]} />}
    </View>
  );
});

export { FallbackIcon as BadgedIcon };

const styles = StyleSheet.create({
  badge: {
    position: 'absolute',
    top: 0,
    right: 0,
    width: BADGE_SIZE,
    height: BADGE_SIZE,
    borderRadius: BADGE_SIZE / 2,
  },
});
