import { useIsFocused } from '@react-navigation/native';
import { memo, Suspense, useState } from 'react';
import { View } from 'react-native';
import { resizedImageUrl } from '@/cloud/graphql/media/images';
import { getVideoUrl } from '@/cloud/graphql/media/videos';
import { useAppSelector } from '@/state/access/hooks';
import { usePauseAppRating } from '@/state/hooks/usePauseAppRating';
import { netInfoTypeSelector } from '@/state/network/selectors';
import type { Recipe } from '@/state/recipe/types';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { deprecatedVars } from '@/ui/design/tokens/startupScreen';
import { useIsPainted } from '@/ui/shared/useIsPainted';
import { LegacyVideo } from '@/ui/shared/video/lazyVideos';

interface Props extends Pick<Recipe, 'cover_photo' | 'cover_video'> {
  /** Whether the user has started the video. */
  isStarted: boolean;
  isOutOfView: boolean;
  onStartedChange: (isStarted: boolean) => void;
}

/** Shows the dish, in a video if there is one. */
export const RecipeCover = memo(function Cover({
  cover_photo: imageUrl,
  cover_video: url,
  isStarted,
  isOutOfView,
  onStartedChange,
}: Props) {
  const styles = useStyles();
  const isFocused = useIsFocused();
  // Show only the picture at first, because the video player takes longer to render than the rest of the page.
  const isSeen = useIsPainted();
  const fitting = useAppSelector(netInfoTypeSelector) === 'cellular' ? 480 : 720;
  const [resolution, setResolution] = useState(fitting);
  // Only change the resolution before the video starts. A running video would begin again.
  if (!isStarted && resolution !== fitting) setResolution(fitting);
  usePauseAppRating(isStarted);

  const picture = { uri: resizedImageUrl({ imageUrl }) };
  const stillImage = <StyledImage source={picture} style={styles.picture} />;
  return (
    <View style={styles.frame}>
      {url && isSeen ? (
        <Suspense fallback={stillImage}>
          <LegacyVideo
            source={{ uri: getVideoUrl({ url, resolution }) }}
            coverImage={picture}
            height={styles.frame.height}
            hasSeekbar={true}
            repeat={true}
            paused={!isStarted || isOutOfView || !isFocused}
            onPressPlayPause={(isPaused) => onStartedChange(!isPaused)}
          />
        </Suspense>
      ) : (
        stillImage
      )}
    </View>
  );
});

const useStyles = makeStyles(({ colors, safeAreaInsets }) => ({
  frame: {
    width: '100%',
    height: deprecatedVars.deviceHeight / 2 - (48 + safeAreaInsets.top),
    backgroundColor: colors.bgContent,
  },
  picture: { width: '100%', height: '100%' },
}));
