/*
 * Draws a pressable row: an image or custom node, a column with overline, title and subtitle, then
 * text, icon or control on the right. `variant` selects a set of colour names, from which the
 * component takes the text colours and `useStyles` the border and background. `useStyles` also
 * receives the flags for fading and height. The press settings are gathered in one object that the
 * outer box and its caption share. The component doesn't store whether it is chosen; the parent
 * expresses that through `variant`.
 */
import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import { AnimatedImage, type PictureSource } from '@/ui/design/controls/AnimatedImage';
import { Icon, type IconProps } from '@/ui/design/controls/Icon';
import { BoxCaption, PRESSED_OPACITY, PressableBox } from '@/ui/design/controls/PressableBox';
import type { AnyTypographyVariant } from '@/ui/design/theme/fontStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { getCardFrame } from './cardFrame';

/**
 * Holds names of theme colours, not colour values. `Typography` receives the text colours by name,
 * while `useStyles` and `getCardFrame` look up the other two in the theme.
 */
interface Scheme {
  subtitle: ColorName;
  rightText: ColorName;
  border: ColorName;
  background: ColorName;
}

/**
 * Each variant must fill in all four colours. `warning` differs from `regular` in its texts and
 * border but shares its background.
 */
const variants = {
  regular: {
    subtitle: 'textPrimary',
    rightText: 'textPrimary',
    border: 'borderPrimary',
    background: 'surfaceSecondaryCard',
  },
  highlighted: {
    subtitle: 'textAccent',
    rightText: 'textAccent',
    border: 'borderAccent',
    background: 'surfaceAccentSecondary',
  },
  error: {
    subtitle: 'textDestructionPrimary',
    rightText: 'textDestructionPrimary',
    border: 'borderDestructivePrimary',
    background: 'surfaceDestructionOpacity40',
  },
  warning: {
    subtitle: 'textDestructiveSecondary',
    rightText: 'textDestructiveSecondary',
    border: 'borderDestructiveSecondary',
    background: 'surfaceSecondaryCard',
  },
} as const satisfies Record<string, Scheme>;

export type SelectionCardVariant = keyof typeof variants;

interface SelectionCardProps {
  variant?: SelectionCardVariant;
  image?: PictureSource;
  /**
   * Dims the image but not a `leftComponent`. It adds to the fading of the card: with both at 0.5,
   * the image appears at 0.5 × 0.5 = 0.25.
   */
  isImageLowOpacity?: boolean;
  /** Replaces the image. */
  leftComponent?: ReactNode;
  overline?: string;
  overlineIcon?: IconProps;
  overlineColor?: ColorName;
  title?: string;
  /** Replaces the title. */
  titleComponent?: ReactNode;
  /**
   * Follows the title, and also a `titleComponent`. Its own `size` wins over the default of 16.
   */
  titleIcon?: IconProps;
  titleVariant?: AnyTypographyVariant;
  titleColor?: ColorName;
  subtitle?: string;
  /**
   * Defaults to the subtitle colour of `variant`. In the parameter list, `variant` must stay
   * before it, because defaults are evaluated from left to right.
   */
  subtitleColor?: ColorName;
  /**
   * Takes at most half of the card's width, so that a long text leaves room for the title.
   */
  rightText?: string;
  rightIcon?: IconProps;
  /** A separate control on the right. */
  rightComponent?: ReactNode;
  /** Looks disabled but can still be pressed. */
  lowOpacity?: boolean;
  /**
   * Fades the card just as `lowOpacity` does, but is also passed on to the pressable box.
   */
  disabled?: boolean;
  /**
   * Sets a minimum height of 106; without it, the content alone decides the height.
   */
  isFullHeight?: boolean;
  onPress?: () => void;
}

/** An appliance or a probe that can be chosen for a cook. */
export const SelectionCard = memo(function SelectionCard({
  variant = 'regular',
  image,
  isImageLowOpacity = false,
  leftComponent,
  overline,
  overlineIcon,
  overlineColor = 'textPrimary',
  title,
  titleComponent,
  titleIcon,
  titleVariant = 'title2',
  titleColor = 'textPrimary',
  subtitle,
  subtitleColor = variants[variant].subtitle,
  rightText,
  rightIcon,
  rightComponent,
  lowOpacity = false,
  disabled = false,
  isFullHeight = false,
  onPress,
}: SelectionCardProps) {
  // Both flags look the same: opacity 0.5 at rest and 0.4 as the active opacity, so that a press
  // on a faded card doesn't brighten it.
  const isFaded = lowOpacity || disabled;
  const styles = useStyles({ variant, isFaded, isImageLowOpacity, isFullHeight });
  // `PressableBox` and `BoxCaption` need the same values, so both get this object. `hasControls`
  // reports nodes from the caller, which may contain controls of their own.
  const box = { onPress, disabled, hasControls: Boolean(leftComponent || titleComponent || rightComponent) };
  // The custom nodes replace their defaults through `??`, so only null and undefined fall back to
  // the image or title. A `leftComponent` of false leaves the place empty.
  return (
    <PressableBox {...box} activeOpacity={isFaded ? 0.4 : PRESSED_OPACITY} style={styles.card}>
      {leftComponent ??
        (image ? <AnimatedImage source={image} resizeMode="contain" style={styles.image} /> : null)}
      <BoxCaption box={box} style={styles.texts}>
        {overline ? (
          <View style={styles.line}>
            <Typography variant="subheadline" color={overlineColor} style={styles.text}>
              {overline}
            </Typography>
            {overlineIcon && <Icon size={16} {...overlineIcon} />}
          </View>
        ) : null}
        <View style={styles.line}>
          {titleComponent ?? (
            <Typography variant={titleVariant} color={titleColor} style={styles.text}>
              {title}
            </Typography>
          )}
          {titleIcon && <Icon size={16} {...titleIcon} />}
        </View>
        {subtitle ? (
          <Typography variant="footnote" color={subtitleColor}>
            {subtitle}
          </Typography>
        ) : null}
      </BoxCaption>
      {rightText ? (
        <Typography color={variants[variant].rightText} textAlign="right" style={styles.rightText}>
          {rightText}
        </Typography>
      ) : null}
      {rightIcon && <Icon {...rightIcon} />}
      {rightComponent}
    </PressableBox>
  );
});

interface Look {
  variant: SelectionCardVariant;
  isFaded: boolean;
  isImageLowOpacity: boolean;
  isFullHeight: boolean;
}

/**
 * `borderColor` must come after the frame, which already sets a border in `borderPrimary`.
 * `flexShrink` lets a long text wrap instead of pushing the icon beside it out of the row.
 */
const useStyles = makeStyles((theme, { variant, isFaded, isImageLowOpacity, isFullHeight }: Look) => {
  const { colors, spacing } = theme;
  return {
    card: {
      ...getCardFrame(theme, variants[variant].background),
      width: '100%',
      // Use a minimum height, because large texts make the card higher.
      minHeight: isFullHeight ? 106 : undefined,
      flexDirection: 'row',
      alignItems: 'center',
      borderColor: colors[variants[variant].border],
      opacity: isFaded ? 0.5 : 1,
    },
    image: { width: spacing.massive, height: spacing.massive, opacity: isImageLowOpacity ? 0.5 : 1 },
    texts: { flex: 1 },
    line: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
    text: { flexShrink: 1 },
    rightText: { flexShrink: 1, maxWidth: '50%' },
  };
});
