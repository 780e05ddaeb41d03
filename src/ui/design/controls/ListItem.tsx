import { memo, type ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { AnimatedImage, type PictureSource } from '@/ui/design/controls/AnimatedImage';
import { Icon, type IconProps } from '@/ui/design/controls/Icon';
import { iconSizeMap, type ListItemSize, titleVariantMap } from '@/ui/design/controls/listItemSizes';
import { BoxCaption, PRESSED_OPACITY, PressableBox } from '@/ui/design/controls/PressableBox';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { useHasLargeTexts } from '@/ui/design/controls/useTextScale';
import type { AnyTypographyVariant } from '@/ui/design/theme/fontStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { HIT_SLOP } from '@/ui/design/tokens/touch';

export interface ListItemProps {
  title?: string;
  titleSize?: ListItemSize;
  /** Text style of the title. Replaces the one that `titleSize` selects. */
  titleCustomVariant?: AnyTypographyVariant;
  titleColor?: ColorName;
  /** Maximum number of lines of the title. */
  numberOfLines?: number;
  description?: string;
  descriptionSize?: AnyTypographyVariant;
  descriptionColor?: ColorName;
  descriptionPosition?: 'top' | 'bottom';
  /** Size of the icons and the image. */
  size?: ListItemSize;
  icon?: IconProps;
  /** Picture that is shown if there is no icon. */
  image?: PictureSource;
  leftComponent?: ReactNode;
  rightText?: string;
  rightTextColor?: ColorName;
  rightIcon?: IconProps;
  /**
   * Called when the user presses the right icon, even while the row is disabled. If undefined, the icon is part of the
   * row's button.
   */
  onRightIconPress?: () => void;
  /** Accessibility name of `rightIcon`. */
  rightIconLabel?: string;
  rightComponent?: ReactNode;
  /**
   * Whether `leftComponent` or `rightComponent` contains controls. By default, it is assumed that they do. If you set
   * it to false, the right side moves below the title when texts are enlarged.
   */
  hasControls?: boolean;
  hasArrow?: boolean;
  arrowColor?: ColorName;
  hasBorder?: boolean;
  hasPadding?: boolean;
  gapSize?: 'small' | 'medium';
  disabled?: boolean;
  onPress?: () => void;
  style?: StyleProp<ViewStyle>;
}

/** A row of a settings or details list. */
export const ListItem = memo(function ListItem({
  title,
  titleSize = 'large',
  titleCustomVariant = titleVariantMap[titleSize],
  titleColor = 'textPrimary',
  numberOfLines = 2,
  description,
  descriptionSize = 'caption2',
  descriptionColor = 'textSecondary',
  descriptionPosition = 'bottom',
  size = 'medium',
  icon,
  image,
  leftComponent,
  rightText,
  rightTextColor = 'textSecondary',
  rightIcon,
  onRightIconPress,
  rightIconLabel = title,
  rightComponent,
  hasControls = Boolean(leftComponent || (rightIcon && onRightIconPress) || rightComponent),
  hasArrow = false,
  arrowColor = 'borderNeutral',
  hasBorder = true,
  hasPadding = true,
  gapSize = 'medium',
  disabled = false,
  onPress,
  style,
}: ListItemProps) {
  const styles = useStyles({ hasBorder, hasPadding, gapSize });
  const lines = useLineLimit();
  const iconSize = iconSizeMap[size];
  const isStacked = useHasLargeTexts();
  const box = { onPress, disabled, hasControls };

  const descriptionText = description ? (
    <Typography variant={descriptionSize} color={descriptionColor}>
      {description}
    </Typography>
  ) : null;

  const value = (
    <>
      {rightText ? (
        <Typography
          color={rightTextColor}
          textAlign={isStacked ? 'left' : 'right'}
          style={!isStacked && styles.rightText}
        >
          {rightText}
        </Typography>
      ) : null}
      {!hasControls && rightComponent}
    </>
  );

  return (
    <PressableBox {...box} style={[styles.row, style]}>
      <View style={styles.left}>
        {icon && <Icon size={iconSize} {...icon} />}
        {image && !icon ? (
          <AnimatedImage
            source={image}
            resizeMode="contain"
            hasBrightness={true}
            style={{ width: iconSize, height: iconSize }}
          />
        ) : null}
        {leftComponent}
        <BoxCaption box={box} style={styles.texts}>
          {descriptionPosition === 'top' && descriptionText}
          <Typography variant={titleCustomVariant} color={titleColor} numberOfLines={lines(numberOfLines)}>
            {title}
          </Typography>
          {descriptionPosition === 'bottom' && descriptionText}
          {isStacked && value}
        </BoxCaption>
      </View>
      {!isStacked && value}
      {rightIcon && onRightIconPress ? (
        <PressableOpacity
          onPress={onRightIconPress}
          activeOpacity={PRESSED_OPACITY}
          aria-label={rightIconLabel}
          hitSlop={HIT_SLOP}
        >
          <Icon size={iconSize} {...rightIcon} />
        </PressableOpacity>
      ) : (
        rightIcon && <Icon size={iconSize} {...rightIcon} />
      )}
      {hasControls && rightComponent}
      {hasArrow && <Icon name="forward" size={iconSize} color={arrowColor} />}
    </PressableBox>
  );
});

type Look = Required<Pick<ListItemProps, 'hasBorder' | 'hasPadding' | 'gapSize'>>;

const useStyles = makeStyles(({ colors, spacing }, { hasBorder, hasPadding, gapSize }: Look) => ({
  row: {
    width: '100%',
    minHeight: 64,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: gapSize === 'small' ? spacing.s : spacing.sm,
    paddingVertical: spacing.s,
    paddingHorizontal: hasPadding ? spacing.sm : 0,
    ...(hasBorder && { borderTopWidth: 0.5, borderTopColor: colors.borderPrimary }),
  },
  left: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  texts: { flex: 1, gap: spacing.xs },
  // Limit a long value to half of the row, so that the title stays readable.
  rightText: { flexShrink: 1, maxWidth: '50%' },
}));
