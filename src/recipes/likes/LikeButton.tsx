import { memo, useState } from 'react';
import { shortenNumber } from '@/base/shortNumber';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { ThemeType } from '@/ui/design/tokens/names';
import { getHitSlop } from '@/ui/design/tokens/touch';
import { PressAnimation } from '@/ui/shared/PressAnimation';
import { usePictureControlStyle } from '../cards/usePictureControlStyle';

const ICON_SIZE = 16;

interface LikeButtonProps {
  liked?: boolean;
  /** Number of likes. 0 isn't shown. */
  likedAmount?: number;
  onLikePress?: () => void;
  /** Kind of card, if the button is on the card's picture. */
  variant?: 'regular' | 'cover';
  color?: ColorName;
  themeOverride?: ThemeType;
  /** Name of what is liked, for screen readers. Needed if a page has several like buttons. */
  subject?: string;
}

export const LikeButton = memo(function LikeButton({
  liked = false,
  likedAmount = 0,
  onLikePress,
  variant,
  color = 'text',
  themeOverride,
  subject,
}: LikeButtonProps) {
  const styles = useStyles();
  const bubble = usePictureControlStyle();
  const [presses, setPresses] = useState(0);
  function press() {
    setPresses(presses + 1);
    onLikePress?.();
  }
  const name = ['Like', subject].filter(Boolean).join(': ');
  return (
    <PressableOpacity
      role="switch"
      aria-checked={liked}
      aria-label={likedAmount ? `${name}, ${likedAmount}` : name}
      activeOpacity={0.8}
      // Keeps a double press from affecting two recipes. After an unlike in the list of liked recipes, the next recipe
      // moves under the finger.
      actionKey="like"
      onPress={press}
      hitSlop={getHitSlop(ICON_SIZE)}
      style={variant ? bubble : styles.row}
    >
      <PressAnimation animation="bounceIn" playCount={presses}>
        <DeprecatedIcon
          name={liked ? 'likesOn' : 'likesOff'}
          size={ICON_SIZE}
          color={liked ? 'primary' : color}
          themeOverride={themeOverride}
        />
      </PressAnimation>
      {likedAmount ? (
        <PressAnimation animation="tada" playCount={presses}>
          <Typography variant="caption" color={color} themeOverride={themeOverride}>
            {shortenNumber(likedAmount)}
          </Typography>
        </PressAnimation>
      ) : null}
    </PressableOpacity>
  );
});

const useStyles = makeStyles(({ spacing }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.s },
}));
