/*
 * Draws a trailer as a box that can be pressed, with the video, its picture, the author, the
 * buttons and a caption. The picture lies over the video and fades out once the video has loaded
 * and isn't paused. `usePictureFade` works this out from the video's address, the report of its
 * load and `paused`. While the player's code or the video is still loading, the picture remains
 * visible.
 */
import type { ImageSource } from 'expo-image';
import { memo, Suspense, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated from 'react-native-reanimated';
import { lazyView } from '@/ui/design/controls/lazyView';
import { BoxCaption, PressableBox } from '@/ui/design/controls/PressableBox';
import { useLineLimit } from '@/ui/design/controls/useLineLimit';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Typography } from '@/ui/design/theme/Typography';
import { darkThemeColors } from '@/ui/design/tokens/colors';
import type { AvatarProfile } from '@/ui/shared/people/ProfileAvatar';
import { AuthorBand } from '@/ui/shared/video/AuthorBand';
import type { VideoAddress } from '@/ui/shared/video/getCachedVideoSource';
import type { VideoLoad } from '@/ui/shared/video/onVideoLoad';
import { TeaserVideoIcons } from '@/ui/shared/video/TeaserVideoIcons';
import { Image } from '../Image';
import type { TrailerVideoProps } from './TrailerVideo';

/**
 * Needed only once a card has a video. Until the code has arrived, the `Suspense` below draws
 * nothing, and the picture covers that area.
 */
const TrailerVideo = lazyView(() => import('./TrailerVideo'));

/**
 * Has the player's props except `source`, which is optional here and called `coverVideo`.
 */
interface TrailerCardProps extends Omit<TrailerVideoProps, 'source'> {
  /** If missing, only the picture is shown. */
  coverVideo?: VideoAddress;
  coverImage?: ImageSource;
  title: string;
  subtitle: string;
  /**
   * Should stay the same function between renders, because the memoized `Caption` gets it and
   * would render again with each new one.
   */
  onPress: () => void;
  onMutePress: () => void;
  onLikeUnlikeRecipe: () => void;
  liked: boolean;
  likedAmount: number;
  onSharePress: () => void;
  /** The recipe's author. */
  profile?: AvatarProfile;
}

/**
 * In milliseconds, as Reanimated reads a duration that is a number: the picture takes one second
 * to fade out.
 */
const FADE_MS = 1000;
/** A CSS transition, because a value that changes with each frame would slow down scrolling. */
const fade = { ...StyleSheet.absoluteFill, transitionProperty: 'opacity' } as const;
const faded = { ...fade, opacity: 0, transitionDuration: FADE_MS } as const;
/** The picture reappears without a transition. */
const shown = { ...fade, opacity: 1, transitionDuration: 0 } as const;

/**
 * Returns the style that fades out the picture while the video behind it plays, and a function to call when the video
 * has loaded.
 */
function usePictureFade(address: string | undefined, paused: boolean) {
  // The address of the loaded video instead of a flag. When the resolution changes from 720 to
  // 480, the address changes too and no longer equals this one, so the picture covers the new
  // video at once, until that has loaded as well.
  const [loaded, setLoaded] = useState<string>();
  // Without an address the player is removed. Forget that its video was loaded, because it has to load again later.
  if (!address && loaded) setLoaded(undefined);
  // When the video is paused, the picture is back at once and hides that `TrailerVideo` returns to
  // the beginning.
  const isSeen = Boolean(address) && loaded === address && !paused;
  return { style: isSeen ? faded : shown, reportLoaded: () => setLoaded(address) };
}

export const TrailerCard = memo(function TrailerCard({
  coverVideo,
  coverImage,
  title,
  subtitle,
  onPress,
  paused,
  muted,
  onMutePress,
  onLoad,
  onPlaybackRateChange,
  onLikeUnlikeRecipe,
  liked,
  likedAmount,
  onSharePress,
  profile,
}: TrailerCardProps) {
  const styles = useStyles();
  // Without a video the address is undefined, which keeps the picture at full opacity.
  const picture = usePictureFade(coverVideo?.uri, paused);
  // Takes note of the load for the picture, then hands it on to the row.
  function takeLoad(load: VideoLoad) {
    picture.reportLoaded();
    onLoad(load);
  }
  // The order inside `screen` matters: both children fill the same area, and the picture comes
  // second, so it lies on top of the video.
  return (
    <PressableBox onPress={onPress} hasControls={true}>
      <View style={styles.media}>
        <View style={styles.screen}>
          {coverVideo && (
            <Suspense>
              <TrailerVideo
                source={coverVideo}
                {...{ paused, muted, onPlaybackRateChange }}
                onLoad={takeLoad}
              />
            </Suspense>
          )}
          {coverImage && (
            <Animated.View style={picture.style}>
              <Image source={coverImage} style={StyleSheet.absoluteFill} />
            </Animated.View>
          )}
        </View>
        {profile && <AuthorBand profile={profile} />}
        <View style={styles.icons}>
          <TeaserVideoIcons
            {...{ liked, likedAmount, muted, onLikeUnlikeRecipe, onSharePress, onMutePress }}
            subject={title}
          />
        </View>
      </View>
      <Caption {...{ title, subtitle, onPress }} />
    </PressableBox>
  );
});

/** A separate component, because the video above renders again whenever the feed stops scrolling. */
const Caption = memo(function Caption({
  title,
  subtitle,
  onPress,
}: Pick<TrailerCardProps, 'title' | 'subtitle' | 'onPress'>) {
  // The hook is called in the caption, so a change of the line limit needn't come through the
  // card's props.
  const lines = useLineLimit();
  return (
    <BoxCaption box={{ onPress, hasControls: true }} style={useStyles().texts}>
      <Typography variant="overline" color="text" style={{ textTransform: 'uppercase' }}>
        {subtitle}
      </Typography>
      <Typography variant="h5" color="text" numberOfLines={lines(2)}>
        {title}
      </Typography>
    </BoxCaption>
  );
});

/**
 * `screen` takes no touches, so a press on the video or the picture reaches the box. In `icons`,
 * 'box-none' lets only the children take them, not the gaps between them. With the aspect ratio of
 * 1.123, a card 390 wide has a media area about 347 high.
 */
const useStyles = makeStyles(({ spacing }) => ({
  media: {
    width: '100%',
    aspectRatio: 1.123,
    backgroundColor: darkThemeColors.dropShadow,
    overflow: 'hidden',
  },
  screen: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  icons: { position: 'absolute', right: spacing.sm, bottom: 0, pointerEvents: 'box-none' },
  texts: { gap: spacing.xs, paddingHorizontal: spacing.sm, paddingTop: spacing.sm },
}));
