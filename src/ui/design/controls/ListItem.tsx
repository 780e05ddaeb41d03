import { memo, type ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { AnimatedImage, type PictureSource } from '@/ui/design/controls/AnimatedImage';
import { Icon, type IconProps } from '@/ui/design/controls/Icon';
import { iconSizeMap, type ListItemSize, titleVariantMap } from '@/ui/design/controls/listItemSizes';
import { BoxCaption, PRESSED_OPACITY, PressableBox } from '@/ui/design/controls/PressableBox';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { useLines } from '@/ui/design/controls/useLines';
import { useHasLargeTexts } from '@/ui/design/controls/useTextGrowth';
import type { AnyTypographyVariant } from '@/ui/design/theme/fontStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { HIT_SLOP } from '@/ui/design/tokens/touch';

export interface ListItemProps {
  title?: string;
  titleSize?: ListItemSize;
  /** Takes the place of the variant that `titleSize` chooses. */
  titleCustomVariant?: AnyTypographyVariant;
  titleColor?: ColorName;
  /** Of the title. */
  numberOfLines?: number;
  description?: string;
  descriptionSize?: AnyTypographyVariant;
  descriptionColor?: ColorName;
  descriptionPosition?: 'top' | 'bottom';
  /** Of the icons and the image. */
  size?: ListItemSize;
  icon?: IconProps;
  /** Shown where there is no icon. */
  image?: PictureSource;
  leftComponent?: ReactNode;
  rightText?: string;
  rightTextColor?: ColorName;
  rightIcon?: IconProps;
  /** Also works while the row is disabled. Without it the icon does what the row does. */
  onRightIconPress?: () => void;
  /** What a screen reader says for `rightIcon`. */
  rightIconLabel?: string;
  rightComponent?: ReactNode;
  /** Whether what is handed over for its sides has controls. By default anything has. What has none stands below large titles. */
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

/** The row of settings and detail lists. */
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
  const lines = useLines();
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
  // A long value takes half of the row at most, so that the title stays readable.
  rightText: { flexShrink: 1, maxWidth: '50%' },
}));
