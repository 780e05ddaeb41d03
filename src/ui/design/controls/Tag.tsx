import { memo } from 'react';
import { AnimatedImage, type PictureSource } from '@/ui/design/controls/AnimatedImage';
import { Icon, type IconProps, isMultiColorIcon } from '@/ui/design/controls/Icon';
import { BoxCaption, PRESSED_OPACITY, PressableBox } from '@/ui/design/controls/PressableBox';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { stylingMap, type TagSize } from '@/ui/design/controls/tagSizes';
import { useLines } from '@/ui/design/controls/useLines';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { useTheme } from '@/ui/design/theme/ThemeProvider';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { getHitSlop } from '@/ui/design/tokens/touch';

export interface TagProps {
  title?: string;
  size?: TagSize;
  /** The background; there is none without it. */
  color?: ColorName;
  /** Of the title, and of icons without a colour of their own. */
  contentColor?: ColorName;
  hasBorder?: boolean;
  borderColor?: ColorName;
  leftIcon?: Partial<IconProps>;
  leftImage?: PictureSource;
  rightIcon?: Partial<IconProps>;
  /** What a screen reader says for the icon at the right, where it can be pressed. */
  rightIconLabel?: string;
  /** Of one in a row of choices: whether it is the chosen one. */
  isChosen?: boolean;
  onPress?: () => void;
  onRightIconPress?: () => void;
}

/** A small label, or one of a row of choices. */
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
  // Enlarged words fill their lines badly, so one more than the growth asks for.
  const enlargedLines = useLines()(1);
  const lines = enlargedLines > 1 ? enlargedLines + 1 : 1;
  const { iconSize, typography, height } = stylingMap[size];
  const styles = useStyles({ size, color, hasBorder, borderColor });
  const box = { onPress, hasControls: Boolean(rightIcon?.name && onRightIconPress) };
  const slop = getHitSlop(spacing[height]);
  const choice = isChosen !== undefined && ({ role: 'radio', 'aria-checked': isChosen } as const);

  const drawIcon = ({ name, color: ownColor }: Partial<IconProps> = {}) =>
    name && (
      <Icon
        name={name}
        size={iconSize}
        color={isMultiColorIcon(name) ? undefined : (ownColor ?? contentColor)}
      />
    );

  return (
    <PressableBox {...box} {...choice} hitSlop={onPress && { top: slop, bottom: slop }} style={styles.tag}>
      {!leftImage && drawIcon(leftIcon)}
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
          {drawIcon(rightIcon)}
        </PressableOpacity>
      ) : (
        drawIcon(rightIcon)
      )}
    </PressableBox>
  );
});

type Look = Required<Pick<TagProps, 'size' | 'hasBorder' | 'borderColor'>> & Pick<TagProps, 'color'>;

const useStyles = makeStyles(({ colors, spacing }, { size, color, hasBorder, borderColor }: Look) => {
  const look = stylingMap[size];
  return {
    tag: {
      flexDirection: 'row',
      alignItems: 'center',
      minHeight: spacing[look.height],
      paddingHorizontal: spacing[look.paddingHorizontal],
      borderRadius: spacing[look.borderRadius],
      gap: spacing[look.gap],
      backgroundColor: color && colors[color],
      ...border(hasBorder ? 0.5 : 0, 'solid', colors[borderColor]),
    },
    caption: { flexShrink: 1 },
  };
});
