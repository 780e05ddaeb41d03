import type { ReactNode } from 'react';
import { View } from 'react-native';
import { PressableOpacity, type PressableOpacityProps } from '@/ui/design/controls/PressableOpacity';
import type { AnyTypographyVariant } from '@/ui/design/theme/fontStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { deprecatedVars } from '@/ui/design/tokens/startupScreen';
import { DeprecatedIcon, type DeprecatedIconProps } from './DeprecatedIcon';
import { useDeprecatedTheme } from './useDeprecatedTheme';

export type SwitchVariant = 'small' | 'wrap-text';

/** Enlarges the touch area above and below the segments, because they are too low to be pressed easily. */
const SEGMENT_HIT_SLOP = { top: 8, bottom: 8 };

interface WrapperProps {
  label?: string;
  backgroundColor: ColorName;
  children: ReactNode;
}

export function Wrapper({ label, backgroundColor, children }: WrapperProps) {
  const { colors, spacing } = useDeprecatedTheme();
  return (
    <View
      role="radiogroup"
      aria-label={label}
      style={{
        flexDirection: 'row',
        alignSelf: 'flex-start',
        padding: deprecatedVars.w(spacing.xs),
        borderRadius: 6,
        backgroundColor: colors[backgroundColor],
      }}
    >
      {children}
    </View>
  );
}

interface StyledButtonProps extends PressableOpacityProps {
  isPressed: boolean;
  variant: SwitchVariant;
}

export function StyledButton({ isPressed, variant, style, ...rest }: StyledButtonProps) {
  const { colors } = useDeprecatedTheme();
  return (
    <PressableOpacity
      hitSlop={SEGMENT_HIT_SLOP}
      {...rest}
      role="radio"
      aria-checked={isPressed}
      activeOpacity={1}
      style={[
        {
          alignItems: 'center',
          justifyContent: 'center',
          borderRadius: 4,
          backgroundColor: isPressed ? colors.neutral : 'transparent',
          ...(variant === 'small' && { minWidth: 40, minHeight: 26 }),
        },
        style,
      ]}
    />
  );
}

export const StyledIcon = (props: DeprecatedIconProps) => <DeprecatedIcon {...props} />;

interface StyledTextProps {
  children: string;
  color: ColorName;
  textVariant: AnyTypographyVariant;
  variant: SwitchVariant;
}

export function StyledText({ children, color, textVariant, variant }: StyledTextProps) {
  const { spacing } = useDeprecatedTheme();
  const margins = variant === 'wrap-text' && { marginVertical: spacing.s, marginHorizontal: spacing.sm };
  return (
    <Typography variant={textVariant} color={color} numberOfLines={1} style={margins}>
      {children}
    </Typography>
  );
}
