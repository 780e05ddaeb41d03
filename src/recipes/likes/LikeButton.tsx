import { memo, useState } from 'react';
import { shortenNumber } from '@/base/shortNumber';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import type { ColorName } from '@/ui/design/tokens/colors';
import type { ThemeType } from '@/ui/design/tokens/names';
import { getHitSlop } from '@/ui/design/tokens/touch';
import { Springy } from '@/ui/shared/Springy';
import { useBubble } from '../cards/useBubble';

const ICON_SIZE = 16;

interface LikeButtonProps {
  liked?: boolean;
  /** How many people like it; 0 isn't shown. */
  likedAmount?: number;
  onLikePress?: () => void;
  /** Of the card over whose picture it lies. */
  variant?: 'regular' | 'cover';
  color?: ColorName;
  themeOverride?: ThemeType;
  /** Where a page has several, a screen reader needs to know what is liked. */
  subject?: string;
}

/** A heart with the number of people who like something. */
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
  const bubble = useBubble();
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
      // Among liked recipes the next one comes to the place of the one that is gone.
      deed="like"
      onPress={press}
      hitSlop={getHitSlop(ICON_SIZE)}
      style={variant ? bubble : styles.row}
    >
      <Springy film="bounceIn" runs={presses}>
        <DeprecatedIcon
          name={liked ? 'likesOn' : 'likesOff'}
          size={ICON_SIZE}
          color={liked ? 'primary' : color}
          themeOverride={themeOverride}
        />
      </Springy>
      {likedAmount ? (
        <Springy film="tada" runs={presses}>
          <Typography variant="caption" color={color} themeOverride={themeOverride}>
            {shortenNumber(likedAmount)}
          </Typography>
        </Springy>
      ) : null}
    </PressableOpacity>
  );
});

const useStyles = makeStyles(({ spacing }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
}));
