import { memo } from 'react';
import { AnimatedImage, type PictureSource } from '@/ui/design/controls/AnimatedImage';
import { Icon, type IconProps, isMultiColorIcon } from '@/ui/design/controls/Icon';
import { BoxCaption, PRESSED_OPACITY, PressableBox } from '@/ui/design/controls/PressableBox';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { stylingMap, type TagSize } from '@/ui/design/controls/tagSizes';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { getHitSlop } from '@/ui/design/tokens/touch';

export interface TagProps {
  title?: string;
  size?: TagSize;
  /** Background colour. By default transparent. */
  color?: ColorName;
  /** Colour of the title, and of icons without their own colour. */
  contentColor?: ColorName;
  hasBorder?: boolean;
  borderColor?: ColorName;
  leftIcon?: Partial<IconProps>;
  leftImage?: PictureSource;
  rightIcon?: Partial<IconProps>;
  /** Accessibility name of the right icon if it can be pressed. */
  rightIconLabel?: string;
  /** Whether the tag is the selected one in a row of choices. Undefined for tags that aren't choices. */
  isChosen?: boolean;
  onPress?: () => void;
  onRightIconPress?: () => void;
}

/** A small label, or one choice in a row. */
export const Tag = memo(function Tag({
  title,
  size = 'medium',
  color,
  contentColor = 'textPrimary',
  hasBorder = false,
  borderColor = 'borderPrimary',
  leftIcon,
  leftImage,
  rightIcon,
  rightIconLabel = title,
  isChosen,
  onPress,
  onRightIconPress,
}: TagProps) {
  const { spacing } = useTheme();
  // Allow one more line for enlarged texts, because large words leave gaps at the ends of the lines.
  const enlargedLines = useLineLimit()(1);
  const lines = enlargedLines > 1 ? enlargedLines + 1 : 1;
  const { iconSize, typography, height } = stylingMap[size];
  const styles = useStyles({ size, color, hasBorder, borderColor });
  const box = { onPress, hasControls: Boolean(rightIcon?.name && onRightIconPress) };
  const slop = getHitSlop(spacing[height]);
  const choice = isChosen !== undefined && ({ role: 'radio', 'aria-checked': isChosen } as const);

  const renderIcon = ({ name, color: ownColor }: Partial<IconProps> = {}) =>
    name && (
      <Icon
        name={name}
        size={iconSize}
        color={isMultiColorIcon(name) ? undefined : (ownColor ?? contentColor)}
      />
    );

  return (
    <PressableBox {...box} {...choice} hitSlop={onPress && { top: slop, bottom: slop }} style={styles.tag}>
      {!leftImage && renderIcon(leftIcon)}
      {leftImage && !leftIcon?.name ? (
        <AnimatedImage
          source={leftImage}
          resizeMode="contain"
          hasBrightness={true}
          shouldShowAnimation={false}
          style={{ width: iconSize, height: iconSize }}
        />
      ) : null}
      <BoxCaption box={box} style={styles.caption}>
        <Typography variant={typography} color={contentColor} numberOfLines={lines}>
          {title}
        </Typography>
      </BoxCaption>
      {onRightIconPress && rightIcon?.name ? (
        <PressableOpacity
          onPress={onRightIconPress}
          activeOpacity={PRESSED_OPACITY}
          aria-label={rightIconLabel}
          hitSlop={getHitSlop(iconSize)}
        >
          {renderIcon(rightIcon)}
        </PressableOpacity>
      ) : (
        renderIcon(rightIcon)
      )}
    </PressableBox>
  );
});

type Look = Required<Pick<TagProps, 'size' | 'hasBorder' | 'borderColor'>> & Pick<TagProps, 'color'>;

const useStyles = makeStyles(({ colors, spacing }, { size, color, hasBorder, borderColor }: Look) => {
  const sizeStyle = stylingMap[size];
  return {
    tag: {
      flexDirection: 'row',
      alignItems: 'center',
      minHeight: spacing[sizeStyle.height],
      paddingHorizontal: spacing[sizeStyle.paddingHorizontal],
      borderRadius: spacing[sizeStyle.borderRadius],
      gap: spacing[sizeStyle.gap],
      backgroundColor: color && colors[color],
      ...border(hasBorder ? 0.5 : 0, 'solid', colors[borderColor]),
    },
    caption: { flexShrink: 1 },
  };
});
