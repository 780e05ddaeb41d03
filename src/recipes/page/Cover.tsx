/*
 * Shows a recipe's picture and swaps in the video player once the page is painted, if the recipe
 * has a video. The parent owns isStarted: the player reports a press, onStartedChange passes it
 * up, and the new prop comes back to decide whether the video is paused. The connection type picks
 * the resolution, but only while the video isn't started.
 */
import { useIsFocused } from '@react-navigation/native';
import { memo, Suspense, useState } from 'react';
import { View } from 'react-native';
import { resizedImageUrl } from '@/cloud/graphql/media/images';
import { getVideoUrl } from '@/cloud/graphql/media/videos';
import { useAppSelector } from '@/state/access/hooks';
import { useRatingHeld } from '@/state/hooks/useRatingHeld';
import { netInfoTypeSelector } from '@/state/network/selectors';
import type { Recipe } from '@/state/recipe/types';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { deprecatedVars } from '@/ui/design/tokens/startupScreen';
import { useIsPainted } from '@/ui/shared/useIsPainted';
import { LegacyVideo } from '@/ui/shared/video/lateVideos';

interface Props extends Pick<Recipe, 'cover_photo' | 'cover_video'> {
  /** Somebody has started the video. */
  isStarted: boolean;
  /** It is scrolled away. */
  isAway: boolean;
  /**
   * Gets the opposite of the player's isPaused. Nothing plays unless the parent hands the value
   * back as isStarted.
   */
  onStartedChange: (isStarted: boolean) => void;
}

/** The dish, in a film where there is one. */
export const Cover = memo(function Cover({
  cover_photo: imageUrl,
  cover_video: url,
  isStarted,
  isAway,
  onStartedChange,
}: Props) {
  const styles = useStyles();
  // A stack keeps a covered screen mounted, so without this the video would play on behind the
  // next screen.
  const isFocused = useIsFocused();
  // The player and its controls take longer to draw than the rest of the page.
  const isSeen = useIsPainted();
  // Any type other than cellular, including one that isn't known yet, gets 720.
  const fitting = useAppSelector(netInfoTypeSelector) === 'cellular' ? 480 : 720;
  // Holds the resolution in use, which may differ from fitting. A video started at 720 stays there
  // when the connection turns cellular and fitting becomes 480; it changes to 480 once isStarted
  // is false.
  const [resolution, setResolution] = useState(fitting);
  // A film in another size would begin anew.
  if (!isStarted && resolution !== fitting) setResolution(fitting);
  useRatingHeld(isStarted);

  const picture = { uri: resizedImageUrl({ imageUrl }) };
  const still = <StyledImage source={picture} style={styles.picture} />;
  return (
    <View style={styles.frame}>
      {url && isSeen ? (
        <Suspense fallback={still}>
          <LegacyVideo
            source={{ uri: getVideoUrl({ url, resolution }) }}
            coverImage={picture}
            height={styles.frame.height}
            hasSeekbar={true}
            repeat={true}
            paused={!isStarted || isAway || !isFocused}
            onPressPlayPause={(isPaused) => onStartedChange(!isPaused)}
          />
        </Suspense>
      ) : (
        still
      )}
    </View>
  );
});

/**
 * The height is half the device's, less 48 and the top inset: 800 with an inset of 40 gives 400 -
 * 88 = 312. The player takes the same number.
 */
const useStyles = makeStyles(({ colors, safeAreaInsets }) => ({
  frame: {
    width: '100%',
    height: deprecatedVars.deviceHeight / 2 - (48 + safeAreaInsets.top),
    backgroundColor: colors.bgContent,
  },
  picture: { width: '100%', height: '100%' },
}));
