import { memo } from 'react';
import type { GestureResponderEvent, StyleProp, ViewStyle } from 'react-native';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { ThemeType } from '@/ui/design/tokens/names';
import { getHitSlop } from '@/ui/design/tokens/touch';
import { type AnyIconName, DeprecatedIcon } from './DeprecatedIcon';

interface Look {
  iconName?: AnyIconName;
  size?: number;
  color?: ColorName;
  /** Number in a badge on the icon. */
  iconCount?: number;
  /** Whether the icon keeps its own colours. */
  noTint?: boolean;
  /** Whether the icon is dimmed in the light theme. */
  brightness?: boolean;
  /** Theme from which the icon's colour is taken. By default the current one. */
  themeOverride?: ThemeType;
  textColor?: ColorName;
  onPress?: (event: GestureResponderEvent) => void;
  disabled?: boolean;
  activeOpacity?: number;
  hasHitSlop?: boolean;
  testID?: string;
  style?: StyleProp<ViewStyle>;
}

/** Without a text, the button needs an accessibility name. */
export type DeprecatedIconButtonProps = Look &
  ({ text: string; accessibilityLabel?: string } | { text?: string; accessibilityLabel: string });

const doNothing = () => undefined;

/** The older icon button, with an optional text on its right. */
export const DeprecatedIconButton = memo(function DeprecatedIconButton({
  iconName,
  size = 24,
  color,
  iconCount,
  noTint,
  brightness,
  themeOverride,
  text,
  textColor = color,
  accessibilityLabel,
  onPress = doNothing,
  disabled,
  activeOpacity = 0.8,
  hasHitSlop = true,
  testID,
  style,
}: DeprecatedIconButtonProps) {
  const styles = useStyles();
  return (
    <PressableOpacity
      testID={testID}
      accessibilityLabel={accessibilityLabel}
      onPress={onPress}
      disabled={disabled}
      activeOpacity={activeOpacity}
      hitSlop={hasHitSlop ? getHitSlop(size) : undefined}
      style={[styles.row, style]}
    >
      <DeprecatedIcon
        name={iconName}
        size={size}
        color={color}
        count={iconCount}
        noTint={noTint}
        brightness={brightness}
        themeOverride={themeOverride}
      />
      {text ? (
        <Typography color={textColor} style={styles.text}>
          {text}
        </Typography>
      ) : null}
    </PressableOpacity>
  );
});

const useStyles = makeStyles(({ spacing }) => ({
  row: { flexDirection: 'row', alignItems: 'center' },
  text: { flexShrink: 1, paddingLeft: spacing.s },
}));
