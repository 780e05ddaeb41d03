import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import type { ColorName } from '@/ui/design/tokens/colors';

const sizes = {
  compact: 24,
  xxSmall: 32,
  xSmall: 40,
  small: 48,
  medium: 64,
  large: 72,
  xLarge: 96,
} as const;

export type AvatarSize = keyof typeof sizes;

/** Width and height of an avatar in points. */
export const getSize = (size: string = 'medium'): number =>
  Object.hasOwn(sizes, size) ? sizes[size as AvatarSize] : sizes.medium;

interface AvatarLook {
  variant: 'contained' | 'outlined';
  size?: AvatarSize;
  shadow: boolean;
  rounded: boolean;
  color?: ColorName;
  backgroundColor?: ColorName;
  borderColor?: ColorName;
}

export const useStyles = makeStyles(
  (
    { colors, spacing },
    { variant, size, shadow, rounded, color, backgroundColor, borderColor }: AvatarLook,
  ) => {
    const side = getSize(size);
    const borderRadius = rounded ? side / 2 : 8;
    const background = backgroundColor ?? (variant === 'contained' ? 'primary' : undefined);
    return {
      frame: {
        alignSelf: 'flex-start',
        borderRadius,
        backgroundColor: background && colors[background],
        ...(shadow && border(0.5, 'solid', colors[borderColor ?? color ?? 'borderPrimary'])),
      },
      content: { width: side, height: side, borderRadius, alignItems: 'center', justifyContent: 'center' },
      subText: { position: 'absolute', bottom: spacing.xs, textTransform: 'uppercase' },
      text: { textTransform: 'uppercase' },
    };
  },
);
