/*
 * Draws a row with an optional icon and a text that fills the remaining width. The type of `icon`
 * decides how it is drawn: a string is an icon name, an object is an image source. Other props of
 * the pressable, such as accessibility props, are passed through.
 */
import type { ImageSource } from 'expo-image';
import { type ComponentProps, memo } from 'react';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { type AnyIconName, DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { border } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { ThemeImage } from '@/ui/design/theme/ThemeImage';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';

export const IMAGE_SIZE = 32;

/**
 * `children` and `style` are left out because the component sets both itself.
 */
interface TipsProps extends Omit<ComponentProps<typeof PressableOpacity>, 'children' | 'style'> {
  content: string;
  icon?: AnyIconName | ImageSource;
  /** Colour of the text, and default colour of the icon. */
  color?: ColorName;
  /**
   * Follows `color` if left out, which works because `color` is destructured first.
   */
  iconColor?: ColorName;
  /**
   * Without a name, the row gets no background colour of its own.
   */
  backgroundColor?: ColorName;
  hasBorder?: boolean;
}

export const Tips = memo(function Tips({
  content,
  icon,
  color = 'text',
  iconColor = color,
  backgroundColor,
  hasBorder = true,
  disabled,
  onPress,
  ...rest
}: TipsProps) {
  const styles = useStyles({ backgroundColor, hasBorder });
  // `rest` is spread first, so that it can't override the props below it. A disabled row also
  // loses its `onPress`.
  return (
    <PressableOpacity
      {...rest}
      disabled={disabled}
      onPress={disabled ? undefined : onPress}
      style={styles.row}
    >
      {typeof icon === 'string' && <DeprecatedIcon name={icon} size={IMAGE_SIZE} color={iconColor} />}
      {typeof icon === 'object' && (
        <ThemeImage
          source={icon}
          width={IMAGE_SIZE}
          height={IMAGE_SIZE}
          color={iconColor}
          resizeMode="contain"
        />
      )}
      <Typography variant="caption" color={color} style={styles.text}>
        {content}
      </Typography>
    </PressableOpacity>
  );
});

/**
 * `backgroundColor` is required but may be undefined, so a caller can't forget to pass it.
 */
interface StyleProps {
  backgroundColor: ColorName | undefined;
  hasBorder: boolean;
}

/**
 * If `hasBorder` is false, the spread of false adds no properties.
 */
const useStyles = makeStyles(({ colors, spacing }, { backgroundColor, hasBorder }: StyleProps) => ({
  row: {
    width: '100%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    padding: spacing.sm,
    borderRadius: spacing.radiiCornerRadius,
    backgroundColor: backgroundColor && colors[backgroundColor],
    ...(hasBorder && border(0.5, 'solid', colors.borderPrimary)),
  },
  text: { flex: 1 },
}));
