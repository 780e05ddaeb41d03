import { memo } from 'react';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';

export interface SnapPointLabel {
  text: string;
  subText?: string;
}

interface SnapPointTextProps extends SnapPointLabel {
  /** The first and the last label keep to the ends of the slider. */
  isFirst?: boolean;
  isLast?: boolean;
  /** Of a label in between. */
  width: number;
  /** How far it follows the phone's text size. */
  growth: number;
  onPress: () => void;
}

/** Above a label, the press area of its tick begins. */
const HIT_SLOP = { bottom: 12 };

/** The label below a snap point. The slider speaks for it. */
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
        // Often the temperature of a doneness: it must be read, for which the disabled colour is too faint.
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
