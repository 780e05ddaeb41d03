/*
 * Renders a row with an optional icon or picture, a title and body, and an optional icon on the
 * right. The variant selects the colours, the default icon and the border through
 * `variantStyleMap`, which both the component and `useStyles` read. The whole row and the right
 * icon have separate press handlers, and either can be missing.
 */
import type { ImageSource } from 'expo-image';
import { memo, type ReactNode } from 'react';
import { type AlertVariant, variantStyleMap } from '@/ui/design/controls/alertVariants';
import { Icon, type IconName, type IconProps } from '@/ui/design/controls/Icon';
import { BoxCaption, PressableBox } from '@/ui/design/controls/PressableBox';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { border } from '@/ui/design/theme/commonStyles';
import type { AnyTypographyVariant } from '@/ui/design/theme/fontStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';

export interface AlertProps {
  variant: AlertVariant;
  title?: string;
  body?: ReactNode;
  bodyVariant?: AnyTypographyVariant;
  /** Replaces the default icon of the variant. */
  icon?: IconName;
  /** Picture that replaces the icon. */
  image?: ImageSource | string | number;
  /**
   * Its own `color` wins; otherwise it takes the variant's body colour.
   */
  rightIcon?: IconProps;
  /** Accessibility name of the right icon if it can be pressed. */
  rightIconLabel?: string;
  /**
   * If false, `image` is hidden as well as the icon.
   */
  hasIcon?: boolean;
  onPress?: () => void;
  /**
   * Has no effect without `rightIcon`, because the pressable around that icon isn't rendered then.
   */
  onRightIconPress?: () => void;
}

const IMAGE_SIZE = 100;

/** A message box within a page. */
export const Alert = memo(function Alert({
  variant,
  title,
  body,
  bodyVariant = 'body',
  icon,
  image,
  rightIcon,
  rightIconLabel = title,
  hasIcon = true,
  onPress,
  onRightIconPress,
}: AlertProps) {
  const { spacing } = useTheme();
  const styles = useStyles({ variant });
  const variantStyle = variantStyleMap[variant];
  // `PressableBox` and `BoxCaption` get the same object, so they agree on whether the row contains
  // a control of its own. A right icon without a handler is mere decoration and leaves
  // `hasControls` false.
  const box = { onPress, hasControls: Boolean(rightIcon && onRightIconPress) };

  return (
    <PressableBox {...box} style={styles.box}>
      {hasIcon &&
        (image ? (
          <StyledImage source={image} width={IMAGE_SIZE} height={IMAGE_SIZE} resizeMode="contain" />
        ) : (
          <Icon name={icon ?? variantStyle.icon} size={spacing.ml} color={variantStyle.iconColor} />
        ))}
      <BoxCaption box={box} style={styles.texts}>
        {title ? (
          <Typography variant="subheadline" color={variantStyle.titleColor}>
            {title}
          </Typography>
        ) : null}
        {body ? (
          <Typography variant={bodyVariant} color={variantStyle.bodyColor}>
            {body}
          </Typography>
        ) : null}
      </BoxCaption>
      {rightIcon && (
        <PressableBox
          onPress={onRightIconPress}
          accessibilityLabel={onRightIconPress && rightIconLabel}
          hitSlop={spacing.sm}
        >
          <Icon {...rightIcon} color={rightIcon.color ?? variantStyle.bodyColor} />
        </PressableBox>
      )}
    </PressableBox>
  );
});

export const useStyles = makeStyles(({ colors, spacing }, { variant }: { variant: AlertVariant }) => {
  // For a variant without a border, `hasBorder && …` is falsy, and spreading that adds no
  // properties.
  const { backgroundColor, hasBorder } = variantStyleMap[variant];
  return {
    box: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.sm,
      padding: spacing.sm,
      borderRadius: spacing.radiiCornerRadius,
      backgroundColor: colors[backgroundColor],
      ...(hasBorder && border(1, 'solid', colors.borderPrimary)),
    },
    texts: { flex: 1, gap: spacing.xs },
  };
});
