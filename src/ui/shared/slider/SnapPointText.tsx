import { memo } from 'react';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

export interface SnapPointLabel {
  text: string;
  subText?: string;
}

interface SnapPointTextProps extends SnapPointLabel {
  /** Whether this is the first or the last label. These are aligned with the ends of the slider. */
  isFirst?: boolean;
  isLast?: boolean;
  /** Width of a label that is neither the first nor the last one. */
  width: number;
  /** Maximum enlargement by the phone's text size. */
  growth: number;
  onPress: () => void;
}

/** Enlarges the press area only downwards, because the press area of the label's tick is above it. */
const HIT_SLOP = { bottom: 12 };

/** Label below a snap point. Screen readers read it as the value of the slider. */
const SnapPointText = memo(function SnapPointText({
  text,
  subText,
  isFirst = false,
  isLast = false,
  width,
  growth,
  onPress,
}: SnapPointTextProps) {
  const styles = useStyles({ isFirst, isLast, width });
  return (
    <PressableOpacity
      role="none"
      accessible={false}
      focusable={false}
      hitSlop={HIT_SLOP}
      onPress={onPress}
      style={styles.root}
    >
      <Typography variant="caption1" color="textSecondary" textAlign="center" maxFontSizeMultiplier={growth}>
        {text}
      </Typography>
      {subText ? (
        // Don't use the colour of disabled texts, which would be too faint: this is often the temperature of a
        // doneness.
        <Typography
          variant="caption1"
          color="textSecondary"
          textAlign="center"
          maxFontSizeMultiplier={growth}
        >
          {subText}
        </Typography>
      ) : null}
    </PressableOpacity>
  );
});
export default SnapPointText;

interface Place {
  isFirst: boolean;
  isLast: boolean;
  width: number;
}

const useStyles = makeStyles((_theme, { isFirst, isLast, width }: Place) => {
  if (isFirst) return { root: { flex: 1, alignItems: 'flex-start' } };
  if (isLast) return { root: { flex: 1, alignItems: 'flex-end' } };
  return { root: { width, alignItems: 'center' } };
});
