import type { ImageSource } from 'expo-image';
import type { ReactNode } from 'react';
import { type StyleProp, type TextStyle, View, type ViewStyle } from 'react-native';
import { PressableOpacity, type PressableOpacityProps } from '@/ui/design/controls/PressableOpacity';
import { Spinner } from '@/ui/design/controls/Spinner';
import { StyledImage as Picture } from '@/ui/design/controls/StyledImage';
import { useTextScale } from '@/ui/design/controls/useTextScale';
import { border } from '@/ui/design/theme/commonStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { deprecatedVars } from '@/ui/design/tokens/startupScreen';
import { type DeprecatedButtonVariant, type NameOrColor, resolveColor } from './buttonColors';
import { DeprecatedIcon, type DeprecatedIconProps } from './DeprecatedIcon';
import { useDeprecatedTheme } from './useDeprecatedTheme';

export type DeprecatedButtonSize = 'small' | 'medium' | 'large';

const DEPRECATED_IS_TABLET = deprecatedVars.IS_TABLET;
const isSmallPhone = deprecatedVars.IS_SMALL_MOBILE;
const ICON_SIZE = 16;
const SMALL_WIDTH = 96;
export const MEDIUM_BUTTON_WIDTH = isSmallPhone ? 121 : 140;

// Minimum height of larger buttons, in points. Long or enlarged labels make the button higher instead of being cut off.
const HEIGHT = isSmallPhone ? 40 : 48;
const frames: Record<DeprecatedButtonSize, ViewStyle> = {
  small: { minHeight: 32, alignSelf: 'flex-start' },
  medium: { minHeight: HEIGHT, width: MEDIUM_BUTTON_WIDTH, alignSelf: 'flex-start' },
  large: { minHeight: HEIGHT, width: DEPRECATED_IS_TABLET ? 364 : '100%', alignSelf: 'center' },
};

interface StyledButtonProps extends PressableOpacityProps {
  color?: NameOrColor;
  variant: DeprecatedButtonVariant;
  size: DeprecatedButtonSize;
}

export function StyledButton({ color, variant, size, disabled, style, ...rest }: StyledButtonProps) {
  const { colors, spacing } = useDeprecatedTheme();
  const textGrowth = useTextScale();
  const ownColor = resolveColor(colors, color);
  const frame: ViewStyle = {
    ...frames[size],
    // Widen small buttons with the text size, because otherwise no word fits. Other buttons keep their width, because
    // dialogs show two side by side.
    ...(size === 'small' && { width: SMALL_WIDTH * textGrowth, maxWidth: '100%' }),
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    paddingVertical: spacing.xs,
    paddingHorizontal: spacing.s,
    borderRadius: 100,
    outlineOffset: 2,
    backgroundColor: variant === 'contained' ? ownColor : 'transparent',
    opacity: disabled ? 0.4 : 1,
    ...border(variant === 'outlined' ? 1 : 0, 'solid', ownColor),
  };
  return <PressableOpacity {...rest} disabled={disabled} activeOpacity={0.8} style={[frame, style]} />;
}

export function StyledIconWrapper({ children }: { children: ReactNode }) {
  return <View style={{ marginRight: useDeprecatedTheme().spacing.s }}>{children}</View>;
}

export const StyledLoading = ({ color }: { color: string }) => (
  <StyledIconWrapper>
    <Spinner size="small" color={color} />
  </StyledIconWrapper>
);

export const StyledIcon = (props: DeprecatedIconProps) => <DeprecatedIcon size={ICON_SIZE} {...props} />;

export const StyledImage = ({ source }: { source: ImageSource | string | number }) => (
  <Picture source={source} width={ICON_SIZE} height={ICON_SIZE} />
);

interface StyledTypographyProps {
  children: string;
  variant: DeprecatedButtonVariant;
  color: string;
  textTransform: TextStyle['textTransform'];
  style?: StyleProp<TextStyle>;
}

export function StyledTypography({ children, variant, color, textTransform, style }: StyledTypographyProps) {
  const isText = variant === 'text';
  return (
    <Typography
      variant={isText ? 'buttonSecondary' : 'buttonPrimary'}
      textAlign="center"
      style={[{ flexShrink: 1, minWidth: 0, color, textTransform: isText ? 'none' : textTransform }, style]}
    >
      {children}
    </Typography>
  );
}
