/*
 * Draws a pill with a dot and a label, whose colours show whether it is switched on. The component
 * keeps no state: a press calls `onPress`, and the look changes once the parent passes another
 * `isActive`. The props besides label and handler are gathered in `look`, which goes on to
 * `useStyles`.
 */
import { memo } from 'react';
import { View } from 'react-native';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { commonStyles } from '@/ui/design/theme/commonStyles';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import { getHitSlop } from '@/ui/design/tokens/touch';

interface StyleOptions {
  color: ColorName;
  isActive: boolean;
}

interface Props extends StyleOptions {
  label: string;
  onPress: () => void;
}

const DOT = 8;
/**
 * Half of this is the corner radius, 28 / 2 = 14, which makes the ends round at this height. It is
 * a minimum, so larger text can stretch the tag.
 */
const HEIGHT = 28;
const slop = getHitSlop(HEIGHT);
/**
 * Has no left and right, because the slop is derived from the height alone.
 */
const HIT_SLOP = { top: slop, bottom: slop };
/** Opacity as two hexadecimal digits, which are appended to the six of a colour. */
const FAINT = '30';

/** Switch for one line of a graph. */
export const SelectionTag = memo(function SelectionTag({ label, onPress, ...look }: Props) {
  const styles = useStyles(look);
  return (
    <PressableOpacity
      role="switch"
      aria-checked={look.isActive}
      aria-label={label}
      hitSlop={HIT_SLOP}
      onPress={onPress}
      style={styles.tag}
    >
      <View style={styles.dot} />
      <Typography
        variant="caption1"
        color={look.isActive ? 'textPrimary' : 'borderPrimary'}
        style={commonStyles.shrinks}
      >
        {label}
      </Typography>
    </PressableOpacity>
  );
});

const useStyles = makeStyles(({ colors, spacing }, { color, isActive }: StyleOptions) => {
  // Border and dot share this colour. The fill appends `FAINT` to the theme's colour, so that
  // colour must be written with six digits: 0x30 of 0xff is about 19% opacity.
  const line = colors[isActive ? color : 'borderPrimary'];
  return {
    tag: {
      minHeight: HEIGHT,
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.xs,
      paddingHorizontal: spacing.s,
      borderWidth: 1,
      borderColor: line,
      borderRadius: HEIGHT / 2,
      backgroundColor: isActive ? colors[color] + FAINT : colors.surfaceSecondaryCard,
    },
    dot: { width: DOT, height: DOT, borderRadius: DOT / 2, backgroundColor: line },
  };
});
