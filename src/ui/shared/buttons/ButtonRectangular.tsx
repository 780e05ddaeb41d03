/*
 * Lays out a pressable row of up to two parts and dims it when it is disabled. The props decide
 * which parts exist and whether they are pushed to opposite edges or centred together, and these
 * answers go to `useStyles` along with the variant. The variant picks one colour scheme, from
 * which the styles take the background and border, and the JSX takes the default text and icon
 * colours.
 */
import { memo, type ReactNode } from 'react';
import { View } from 'react-native';
import { Icon, type IconProps } from '@/ui/design/controls/Icon';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { Spinner } from '@/ui/design/controls/Spinner';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';

interface Scheme {
  background: ColorName;
  border: ColorName;
  title: ColorName;
  rightText: ColorName;
}

/**
 * `satisfies` checks the entries against `Scheme` but keeps their literal keys, so the `variant`
 * prop accepts exactly these names. An entry added here becomes a valid variant without further
 * changes.
 */
const variants = {
  default: {
    background: 'surfaceSecondaryCard',
    border: 'borderPrimary',
    title: 'textPrimary',
    rightText: 'textSecondary',
  },
  primary: {
    background: 'surfaceAccent',
    border: 'borderAccent',
    title: 'textTertiary',
    rightText: 'textTertiary',
  },
  primaryHighlighted: {
    background: 'surfaceAccentSecondary',
    border: 'borderAccent',
    title: 'textPrimary',
    rightText: 'textAccent',
  },
  onSurface: {
    background: 'surfaceTertiaryCard',
    border: 'borderPrimary',
    title: 'textPrimary',
    rightText: 'textSecondary',
  },
} as const satisfies Record<string, Scheme>;

interface ButtonRectangularProps {
  title?: string;
  /** Icon directly after the title. */
  titleIcon?: IconProps;
  subtitle?: string;
  subtitleColor?: ColorName;
  leftIcon?: IconProps;
  rightText?: string;
  rightIcon?: IconProps;
  rightComponent?: ReactNode;
  variant?: keyof typeof variants;
  layout?: 'centered' | 'leftAligned';
  activeOpacity?: number;
  disabled?: boolean;
  /** Shows a spinner at the right. The button can still be pressed. */
  isLoading?: boolean;
  /** Makes the button a switch, and says whether it is on. */
  isOn?: boolean;
  /** Accessibility name. Only needed if the button has no text. */
  accessibilityLabel?: string;
  onPress?: () => void;
}

/** A wide button with an icon on the left, and a text, an icon or another view on the right. */
export const ButtonRectangular = memo(function ButtonRectangular({
  title,
  titleIcon,
  subtitle,
  subtitleColor,
  leftIcon,
  rightText,
  rightIcon,
  rightComponent,
  variant = 'default',
  layout = 'centered',
  activeOpacity,
  disabled = false,
  isLoading = false,
  isOn,
  accessibilityLabel,
  onPress,
}: ButtonRectangularProps) {
  const { colors } = useTheme();
  const hasLeftPart = Boolean(title || titleIcon || subtitle || leftIcon);
  // Loading counts as content, because the spinner needs this part even when the caller gives
  // nothing for the right.
  const hasRightPart = Boolean(rightText || rightIcon || rightComponent || isLoading);
  // A title with something at its right is spread out even in the centred layout. The title
  // "Language" and the right text "English" go to opposite edges, while a left icon and a right
  // text without a title stay together in the middle. A centred title therefore moves to the left
  // edge when loading starts, if the right part was empty before.
  const isSpread = layout === 'leftAligned' || (hasRightPart && Boolean(title));
  const styles = useStyles({ variant, disabled, isSpread, hasLeftPart });
  const scheme = variants[variant];

  // Icon props are spread after the defaults, so a caller's own colour wins. `isOn` is compared
  // with undefined, because a switch that is off must still have the role of a switch. While
  // loading, the spinner takes the place of the right icon only; the right text and component
  // stay.
  return (
    <PressableOpacity
      onPress={onPress}
      disabled={disabled}
      activeOpacity={activeOpacity}
      aria-busy={isLoading}
      aria-label={accessibilityLabel}
      {...(isOn !== undefined && { role: 'switch', 'aria-checked': isOn })}
      style={styles.button}
    >
      {hasLeftPart && (
        <View style={styles.left}>
          {leftIcon && <Icon color={scheme.title} {...leftIcon} />}
          <View style={styles.texts}>
            <View style={styles.titleLine}>
              {title ? (
                <Typography color={scheme.title} style={styles.text}>
                  {title}
                </Typography>
              ) : null}
              {titleIcon && <Icon size={16} color={scheme.title} {...titleIcon} />}
            </View>
            {subtitle ? (
              <Typography variant="footnote" color={subtitleColor ?? scheme.title}>
                {subtitle}
              </Typography>
            ) : null}
          </View>
        </View>
      )}
      {hasRightPart && (
        <View style={styles.right}>
          {rightText ? (
            <Typography color={scheme.rightText} style={styles.text}>
              {rightText}
            </Typography>
          ) : null}
          {rightComponent}
          {rightIcon && !isLoading && <Icon color={scheme.title} {...rightIcon} />}
          {isLoading && <Spinner size="small" color={colors[scheme.title]} />}
        </View>
      )}
    </PressableOpacity>
  );
});

interface Look {
  variant: keyof typeof variants;
  disabled: boolean;
  isSpread: boolean;
  hasLeftPart: boolean;
}

/**
 * The right part may take up to 60% of the width next to a left part, and the full width when it
 * is alone. The height is only a minimum, so large text or a subtitle can make the button taller.
 */
const useStyles = makeStyles(({ colors, spacing }, { variant, disabled, isSpread, hasLeftPart }: Look) => ({
  button: {
    minHeight: 57,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: isSpread ? 'space-between' : 'center',
    gap: spacing.s,
    paddingHorizontal: spacing.sm,
    paddingVertical: spacing.s,
    borderRadius: spacing.radiiCornerRadius,
    backgroundColor: colors[variants[variant].background],
    opacity: disabled ? 0.5 : 1,
    ...border(0.5, 'solid', colors[variants[variant].border]),
  },
  left: { flexDirection: 'row', alignItems: 'center', flexShrink: 1, gap: spacing.s },
  texts: { flexShrink: 1 },
  titleLine: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
  text: { flexShrink: 1 },
  right: {
    flexDirection: 'row',
    alignItems: 'center',
    maxWidth: hasLeftPart ? '60%' : '100%',
    gap: spacing.s,
  },
}));
