import { memo, type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { shortenNumber } from '@/base/shortNumber';
import { useSpokenNames } from '@/i18n/useSpokenNames';
import { impactLight } from '@/platform/haptics';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedIconButton } from '@/ui/design/legacy/DeprecatedIconButton';
import { deprecatedTheme } from '@/ui/design/legacy/deprecatedTheme';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { ThemeTypes } from '@/ui/design/tokens/names';
import { getHitSlop } from '@/ui/design/tokens/touch';
import { Springy } from '@/ui/shared/Springy';

export interface TeaserVideoIconsProps {
  liked?: boolean;
  onLikeUnlikeRecipe?: () => void;
  /** How many people like it. */
  likedAmount?: number;
  onSharePress?: () => void;
  muted?: boolean;
  onMutePress?: () => void;
  /** Where a page has several, a screen reader needs to know what is acted on. */
  subject?: string;
}

const SIZE = 20;
/** They lie over pictures, in the dark theme's colours whatever the app's theme is. */
const look = { size: SIZE, color: 'text', themeOverride: ThemeTypes.DARK } as const;

/** What can be done with the video beside them: like it, share it, hear it. */
export const TeaserVideoIcons = memo(function TeaserVideoIcons({
  liked = false,
  onLikeUnlikeRecipe,
  likedAmount = 0,
  onSharePress,
  muted = false,
  onMutePress,
  subject,
}: TeaserVideoIconsProps) {
  const speak = useSpokenNames();
  const [likes, setLikes] = useState(0);
  const nameOf = (action: string) => [action, subject].filter(Boolean).join(': ');

  function pressHeart() {
    if (!liked) {
      setLikes(likes + 1);
      impactLight();
    }
    onLikeUnlikeRecipe?.();
  }
  return (
    <View style={{ alignItems: 'center' }}>
      <Bubble>
        <PressableOpacity
          role="switch"
          aria-checked={liked}
          aria-label={`${nameOf('Like')}, ${likedAmount}`}
          activeOpacity={0.8}
          onPress={pressHeart}
          hitSlop={getHitSlop(SIZE)}
        >
          <Springy film="bounceIn" runs={likes}>
            <DeprecatedIcon {...look} name={liked ? 'likesOn' : 'likesOff'} />
          </Springy>
        </PressableOpacity>
        <Springy film="tada" runs={likes}>
          <Typography
            aria-hidden={true}
            variant="caption"
            color="text"
            themeOverride={ThemeTypes.DARK}
            style={{ marginTop: 5 }}
          >
            {shortenNumber(likedAmount)}
          </Typography>
        </Springy>
      </Bubble>
      <Bubble>
        <DeprecatedIconButton
          {...look}
          iconName="share"
          accessibilityLabel={nameOf('Share')}
          onPress={onSharePress}
        />
      </Bubble>
      <Bubble>
        <DeprecatedIconButton
          {...look}
          iconName={muted ? 'soundOff' : 'soundOn'}
          accessibilityLabel={nameOf(muted ? speak('unmute') : speak('mute'))}
          onPress={onMutePress}
        />
      </Bubble>
    </View>
  );
});

const Bubble = ({ children }: { children: ReactNode }) => <View style={useStyles().bubble}>{children}</View>;

const useStyles = makeStyles(({ spacing }) => ({
  bubble: {
    alignItems: 'center',
    marginBottom: spacing.sm,
    padding: 10,
    borderRadius: 21.9,
    backgroundColor: `${deprecatedTheme.dark.colors.dropShadow}66`,
  },
}));
