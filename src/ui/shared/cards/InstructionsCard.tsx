/*
 * Draws a pressable card with a column of title, picture and description, and an optional icon on
 * the right. `mode` picks a pair of text colours from one table. The component doesn't remember
 * whether it is checked: the parent passes the value in and changes it when `onPress` is called.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { AnimatedImage, type PictureSource } from '@/ui/design/controls/AnimatedImage';
import { Icon, type IconProps } from '@/ui/design/controls/Icon';
import { PressableBox } from '@/ui/design/controls/PressableBox';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { getCardFrame } from './cardFrame';

/**
 * The keys are the permitted values of `mode`, so a new entry here is a new mode at once.
 * `satisfies` checks the colour names without widening the keys to `string`.
 */
const modes = {
  default: { title: 'primary', description: 'textPrimary' },
  lowEmphasis: { title: 'textSecondary', description: 'textSecondary' },
} as const satisfies Record<string, { title: ColorName; description: ColorName }>;

interface InstructionsCardProps {
  title?: string;
  description?: string;
  image?: PictureSource;
  /**
   * Drawn at size 40 unless it brings its own `size`, which wins because it is spread later.
   */
  rightIcon?: IconProps;
  mode?: keyof typeof modes;
  /** Makes the card a check box, and says whether it is checked. */
  isChecked?: boolean;
  /**
   * For a check box, the parent must flip `isChecked` here. Pass false, not undefined, for an
   * unchecked box: undefined removes the check box role.
   */
  onPress?: () => void;
}

/** An instruction with an optional picture. With `isChecked`, the user can check it off. */
export const InstructionsCard = memo(function InstructionsCard({
  title,
  description,
  image,
  rightIcon,
  mode = 'default',
  isChecked,
  onPress,
}: InstructionsCardProps) {
  const styles = useStyles();
  return (
    <PressableBox
      onPress={onPress}
      activeOpacity={1}
      {...(isChecked !== undefined && { role: 'checkbox', 'aria-checked': isChecked })}
      style={styles.card}
    >
      <View style={styles.left}>
        <Typography variant="title3" color={modes[mode].title}>
          {title}
        </Typography>
        {image ? (
          <AnimatedImage source={image} resizeMode="contain" hasBrightness={true} style={styles.image} />
        ) : null}
        <Typography variant="headline" color={modes[mode].description}>
          {description}
        </Typography>
      </View>
      {rightIcon && <Icon size={40} {...rightIcon} />}
    </PressableBox>
  );
});

/**
 * The picture is fitted into a box of full width and scaled height, and `contain` keeps its
 * proportions.
 */
const useStyles = makeStyles((theme) => ({
  card: { ...getCardFrame(theme), width: '100%', flexDirection: 'row', alignItems: 'center' },
  left: { flex: 1, gap: theme.spacing.s },
  image: { width: '100%', height: theme.dimensions.scaledWidth(120) },
}));
