import type { ReactNode } from 'react';
import { View } from 'react-native';
import { imageAssets } from '@/assets/imageAssets';
import { PressableBox, type PressableBoxProps } from '@/ui/design/controls/PressableBox';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { DeprecatedIcon, type DeprecatedIconProps } from '@/ui/design/legacy/DeprecatedIcon';
import { useDeprecatedTheme } from '@/ui/design/legacy/useDeprecatedTheme';
import { border } from '@/ui/design/theme/commonStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { getHitSlop } from '@/ui/design/tokens/touch';

/** Minimum height of a tag, and height of rows that contain tags. */
export const TAG_HEIGHT = 24;

export interface TagLook {
  variant: 'contained' | 'outlined';
  color: ColorName;
}

/** Text colours for certain background colours. On these, the usual dark text is hard to read. */
const contentColors: Partial<Record<ColorName, ColorName>> = {
  danger: 'text',
  warning: 'text',
  error: 'text',
  bgContent: 'lowEmphasis',
};

const getContentColor = ({ variant, color }: TagLook): ColorName =>
  variant === 'outlined' ? color : (contentColors[color] ?? 'bgMain');

interface StyledTagProps extends PressableBoxProps, TagLook {
  pointer: boolean;
}

export function StyledTag({ variant, color, pointer, disabled, ...rest }: StyledTagProps) {
  const { colors, spacing } = useDeprecatedTheme();
  const isOutlined = variant === 'outlined';
  const slop = getHitSlop(TAG_HEIGHT);
  return (
    <PressableBox
      hitSlop={{ top: slop, bottom: slop }}
      {...rest}
      disabled={disabled}
      activeOpacity={1}
      style={{
        minHeight: TAG_HEIGHT,
        flexDirection: 'row',
        alignItems: 'center',
        justifyContent: 'center',
        paddingHorizontal: spacing.s,
        borderRadius: pointer ? 4 : 16,
        backgroundColor: isOutlined ? 'transparent' : colors[color],
        opacity: disabled ? 0.4 : 1,
        ...border(isOutlined ? 1 : 0, 'solid', colors[color]),
      }}
    />
  );
}

interface StyledTypographyProps extends TagLook {
  capitalize: boolean;
  children?: ReactNode;
}

export const StyledTypography = ({ variant, color, capitalize, children }: StyledTypographyProps) => (
  <Typography
    variant={variant === 'outlined' ? 'caption' : 'overline'}
    color={getContentColor({ variant, color })}
    style={{ flexShrink: 1, textTransform: capitalize ? 'capitalize' : 'none' }}
  >
    {children}
  </Typography>
);

export const StyledIconWrapper = ({ children }: { children: ReactNode }) => (
  <View style={{ marginLeft: useDeprecatedTheme().spacing.xs }}>{children}</View>
);

export const StyledIcon = ({ variant, color, ...rest }: Omit<DeprecatedIconProps, 'color'> & TagLook) => (
  <DeprecatedIcon {...rest} color={getContentColor({ variant, color })} />
);

/** Right end of a filled tag that points to the right. */
export const StyledPointer = ({ color }: TagLook) => (
  <StyledImage
    source={imageAssets.tagsPointerTail}
    color={color}
    resizeMode="stretch"
    style={{ position: 'absolute', top: 0, bottom: 0, right: -8, width: 12 }}
  />
);
