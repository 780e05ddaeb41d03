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
  /** Takes the place of the variant's own icon. */
  icon?: IconName;
  /** Takes the place of the icon. */
  image?: ImageSource | string | number;
  rightIcon?: IconProps;
  /** What a screen reader says for the icon at the right, where it can be pressed. */
  rightIconLabel?: string;
  hasIcon?: boolean;
  onPress?: () => void;
  onRightIconPress?: () => void;
}

const IMAGE_SIZE = 100;

/** An inline message box. */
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
  const look = variantStyleMap[variant];
  const box = { onPress, hasControls: Boolean(rightIcon && onRightIconPress) };

  return (
    <PressableBox {...box} style={styles.box}>
      {hasIcon &&
        (image ? (
          <StyledImage source={image} width={IMAGE_SIZE} height={IMAGE_SIZE} resizeMode="contain" />
        ) : (
          <Icon name={icon ?? look.icon} size={spacing.ml} color={look.iconColor} />
        ))}
      <BoxCaption box={box} style={styles.texts}>
        {title ? (
          <Typography variant="subheadline" color={look.titleColor}>
            {title}
          </Typography>
        ) : null}
        {body ? (
          <Typography variant={bodyVariant} color={look.bodyColor}>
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
          <Icon {...rightIcon} color={rightIcon.color ?? look.bodyColor} />
        </PressableBox>
      )}
    </PressableBox>
  );
});

export const useStyles = makeStyles(({ colors, spacing }, { variant }: { variant: AlertVariant }) => {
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
