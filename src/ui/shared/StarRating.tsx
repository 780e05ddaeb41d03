import { memo } from 'react';
import { View } from 'react-native';
import { PressableBox } from '@/ui/design/controls/PressableBox';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { getHitSlop } from '@/ui/design/tokens/touch';

const sizes = { small: 16, large: 24, xlarge: 40 } as const;
const STARS = [1, 2, 3, 4, 5];

export const nameStars = (count: number) => `${count} ${count === 1 ? 'star' : 'stars'}`;

interface StarRatingProps {
  /** How many stars are filled. */
  rating?: number;
  starSize?: keyof typeof sizes;
  /** Says the stars to screen readers, where no text beside them does. */
  isSpoken?: boolean;
  /** Lets people choose a number of stars. */
  onRatingChange?: (stars: number) => void;
}

/** Five stars. */
export const StarRating = memo(function StarRating({
  rating = 0,
  starSize = 'small',
  isSpoken = false,
  onRatingChange,
}: StarRatingProps) {
  const size = sizes[starSize];
  const styles = useStyles({ size });
  const isChoice = Boolean(onRatingChange);
  return (
    <View
      {...(isChoice && { role: 'radiogroup', 'aria-label': 'Stars' })}
      {...(isSpoken && { role: 'img', accessible: true, 'aria-label': nameStars(rating) })}
      aria-hidden={!isChoice && !isSpoken}
      style={styles.row}
    >
      {STARS.map((stars) => (
        <PressableBox
          key={stars}
          {...(isChoice && {
            role: 'radio',
            'aria-checked': stars === rating,
            'aria-label': nameStars(stars),
            hitSlop: { top: getHitSlop(size), bottom: getHitSlop(size) },
          })}
          onPress={onRatingChange && (() => onRatingChange(stars))}
        >
          <DeprecatedIcon
            name={stars <= rating ? 'ratingsStar' : 'ratingsStarOff'}
            size={size}
            color={stars <= rating ? 'primary' : 'lowEmphasis'}
          />
        </PressableBox>
      ))}
    </View>
  );
});

const useStyles = makeStyles((_theme, { size }: { size: number }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: size / 4 },
}));
