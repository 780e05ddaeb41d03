import type { ImageSource } from 'expo-image';
import { memo } from 'react';
import type { GestureResponderEvent, StyleProp, TextStyle, ViewStyle } from 'react-native';
import type { PressProps } from '@/ui/design/controls/presses';
import { useThemeType } from '@/ui/design/theme/themeType';
import {
  type DeprecatedButtonVariant,
  getChildrenColor,
  getColorFlags,
  getIconColor,
  type NameOrColor,
} from './buttonColors';
import {
  type DeprecatedButtonSize,
  StyledButton,
  StyledIcon,
  StyledIconWrapper,
  StyledImage,
  StyledLoading,
  StyledTypography,
} from './buttonParts';
import type { AnyIconName } from './DeprecatedIcon';
import { useDeprecatedTheme } from './useDeprecatedTheme';

export interface DeprecatedButtonProps extends Omit<PressProps, 'isOnce'> {
  color?: NameOrColor;
  variant?: DeprecatedButtonVariant;
  size?: DeprecatedButtonSize;
  children?: string;
  /** Capitalisation of the label. Only for the variants `contained` and `outlined`. */
  textTransform?: TextStyle['textTransform'];
  /** Colour of the label. Only used by the variant `contained` if `color` isn't the name of a theme colour. */
  textColor?: string;
  icon?: AnyIconName;
  image?: ImageSource | string | number;
  /** Whether to show a spinner instead of the icon. The button can still be pressed. */
  loading?: boolean;
  disabled?: boolean;
  onPress?: (event: GestureResponderEvent) => void;
  customStyles?: { container?: StyleProp<ViewStyle>; text?: StyleProp<TextStyle> };
  /** Has no effect. Older views still pass it. */
  hasShadow?: boolean;
}

/** The older pill-shaped button. New views use `Button`. */
export const DeprecatedButton = memo(function DeprecatedButton({
  color = 'primary',
  variant = 'contained',
  size = 'large',
  children,
  textTransform = 'capitalize',
  textColor,
  icon,
  image,
  loading = false,
  disabled = false,
  // Red buttons end or remove something, so they have an `actionKey` by default. It makes them ignore more accidental
  // presses.
  actionKey = /danger|error|destruction/i.test(color) ? children : undefined,
  stepKey,
  onPress,
  customStyles,
}: DeprecatedButtonProps) {
  const theme = useDeprecatedTheme();
  const { isLight } = useThemeType();
  const look = { variant, color, isLight, ...getColorFlags(color) };
  const childrenColor = getChildrenColor({ ...look, textColor, theme });

  return (
    <StyledButton
      testID="button"
      sentry-label="Button"
      color={color}
      variant={variant}
      size={size}
      disabled={disabled}
      aria-busy={loading}
      actionKey={actionKey}
      stepKey={stepKey}
      isOnce={true}
      onPress={onPress}
      style={customStyles?.container}
    >
      {loading && <StyledLoading color={childrenColor} />}
      {icon && !loading ? (
        <StyledIconWrapper>
          <StyledIcon name={icon} color={getIconColor(look)} noTint={!look.isColorType} />
        </StyledIconWrapper>
      ) : null}
      {image && !loading ? (
        <StyledIconWrapper>
          <StyledImage source={image} />
        </StyledIconWrapper>
      ) : null}
      {children ? (
        <StyledTypography
          variant={variant}
          color={childrenColor}
          textTransform={textTransform}
          style={customStyles?.text}
        >
          {children}
        </StyledTypography>
      ) : null}
    </StyledButton>
  );
});
