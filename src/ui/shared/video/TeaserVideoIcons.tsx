import { memo, type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { shortenNumber } from '@/base/shortNumber';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { impactLight } from '@/platform/haptics';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { DeprecatedIconButton } from '@/ui/design/legacy/DeprecatedIconButton';
import { deprecatedTheme } from '@/ui/design/legacy/deprecatedTheme';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { ThemeTypes } from '@/ui/design/tokens/names';
import { getHitSlop } from '@/ui/design/tokens/touch';
import { PressAnimation } from '@/ui/shared/PressAnimation';

export interface TeaserVideoIconsProps {
  liked?: boolean;
  onLikeUnlikeRecipe?: () => void;
  likedAmount?: number;
  onSharePress?: () => void;
  muted?: boolean;
  onMutePress?: () => void;
  /**
   * Name of the thing that the buttons act on, for screen readers. Needed if a page has several groups of these
   * buttons.
   */
  subject?: string;
}

const SIZE = 20;
/** The icons are on top of pictures, so they always have the colours of the dark theme. */
const iconProps = { size: SIZE, color: 'text', themeOverride: ThemeTypes.DARK } as const;

/** Buttons on a video to like it, share it and switch its sound on or off. */
export const TeaserVideoIcons = memo(function TeaserVideoIcons({
  liked = false,
  onLikeUnlikeRecipe,
  likedAmount = 0,
  onSharePress,
  muted = false,
  onMutePress,
  subject,
}: TeaserVideoIconsProps) {
  const getAccessibleName = useAccessibilityNames();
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
          <PressAnimation animation="bounceIn" playCount={likes}>
            <DeprecatedIcon {...iconProps} name={liked ? 'likesOn' : 'likesOff'} />
          </PressAnimation>
        </PressableOpacity>
        <PressAnimation animation="tada" playCount={likes}>
          <Typography
            aria-hidden={true}
            variant="caption"
            color="text"
            themeOverride={ThemeTypes.DARK}
            style={{ marginTop: 5 }}
          >
            {shortenNumber(likedAmount)}
          </Typography>
        </PressAnimation>
      </Bubble>
      <Bubble>
        <DeprecatedIconButton
          {...iconProps}
          iconName="share"
          accessibilityLabel={nameOf('Share')}
          onPress={onSharePress}
        />
      </Bubble>
      <Bubble>
        <DeprecatedIconButton
          {...iconProps}
          iconName={muted ? 'soundOff' : 'soundOn'}
          accessibilityLabel={nameOf(muted ? getAccessibleName('unmute') : getAccessibleName('mute'))}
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
