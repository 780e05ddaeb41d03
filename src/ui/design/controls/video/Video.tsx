import type { ImageSource } from 'expo-image';
import { type VideoPlayer, VideoView } from 'expo-video';
import { memo, type ReactElement, useCallback, useEffect, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { GestureDetector, useTapGesture } from 'react-native-gesture-handler';
import Animated, { FadeOut, useAnimatedStyle } from 'react-native-reanimated';
import { useSpokenNames } from '@/i18n/useSpokenNames';
import { scrollsAllWays } from '@/platform/gestures/browserScroll';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { Spinner } from '@/ui/design/controls/Spinner';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { useBoolean } from '@/ui/design/controls/useBoolean';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Seekbar } from './Seekbar';
import { useControlsFade } from './useControlsFade';
import { usePlayerReports } from './usePlayerReports';

export interface VideoProps {
  /** Belongs to the caller. */
  player: VideoPlayer;
  /** Shown until the video first plays. */
  coverImage?: ImageSource | string | number;
  hasSeekbar?: boolean;
  hasMediaControls?: boolean;
  resizeMode?: 'cover' | 'contain';
  /** The screen's width if left out. */
  width?: number;
  /** Half the screen's height if left out. */
  height?: number;
  /** Called after a press of the button: true when it paused the video, false when it started it. */
  onPressPlayPause?: (isPaused: boolean) => void;
}

/** A video with the app's own controls. It brings the video library: load it when a video is first shown. */
export default memo(function Video({
  player,
  coverImage,
  hasSeekbar = false,
  hasMediaControls = true,
  resizeMode = 'cover',
  width,
  height,
  onPressPlayPause,
}: VideoProps) {
  const speak = useSpokenNames();
  const { isPlaying, isMuted, isLoading, ...times } = usePlayerReports(player);
  const controls = useControlsFade(player, isPlaying && !isLoading);
  const styles = useStyles({ width, height, areControlsShown: controls.areShown });
  const overlay = useAnimatedStyle(() => ({ opacity: controls.controlsOpacity.value }));

  const cover = useBoolean(!player.playing);
  const { setFalse: dropCover } = cover;
  useEffect(() => {
    if (isPlaying) dropCover();
  }, [isPlaying, dropCover]);

  const togglePlay = () => {
    if (isPlaying) player.pause();
    else player.play();
    onPressPlayPause?.(isPlaying);
  };
  const seekTo = useCallback(
    (seconds: number) => {
      player.currentTime = seconds;
    },
    [player],
  );
  const playName = isPlaying ? speak('pauseVideo') : speak('play');

  const film = (
    <VideoView
      player={player}
      nativeControls={false}
      playsInline={true}
      contentFit={resizeMode}
      style={styles.video}
    />
  );
  return (
    <View style={styles.frame}>
      {hasMediaControls ? (
        <TapArea onTap={controls.keepControls}>
          {/* While the controls are hidden, a screen reader plays and pauses by the picture. */}
          <View
            collapsable={false}
            accessible={!controls.areShown}
            accessibilityLabel={controls.areShown ? undefined : playName}
            accessibilityActions={[{ name: 'activate' }]}
            onAccessibilityAction={togglePlay}
            style={StyleSheet.absoluteFill}
          >
            {film}
          </View>
        </TapArea>
      ) : (
        film
      )}
      {coverImage && cover.value ? (
        <Animated.View exiting={FadeOut} style={styles.cover}>
          <StyledImage source={coverImage} resizeMode={resizeMode} style={styles.video} />
        </Animated.View>
      ) : null}
      {hasMediaControls && (
        <Animated.View style={[styles.controls, overlay]} onFocus={controls.keepControls}>
          <View collapsable={false} style={styles.middle}>
            {isLoading ? (
              <Spinner size="large" color="#fff" />
            ) : (
              <PressableOpacity accessibilityLabel={playName} onPress={togglePlay} style={styles.play}>
                <DeprecatedIcon name={isPlaying ? 'pause' : 'play'} size={32} />
              </PressableOpacity>
            )}
          </View>
          {hasSeekbar && (
            <View collapsable={false} style={styles.bottom}>
              <Seekbar
                {...times}
                seekTo={seekTo}
                onDragStart={controls.showControls}
                onDragEnd={controls.keepControls}
              />
              <PressableOpacity
                accessibilityLabel={isMuted ? speak('unmute') : speak('mute')}
                onPress={() => {
                  player.muted = !player.muted;
                }}
                style={styles.mute}
              >
                <DeprecatedIcon name={isMuted ? 'soundOff' : 'soundOn'} size={16} />
              </PressableOpacity>
            </View>
          )}
        </Animated.View>
      )}
    </View>
  );
});

interface TapAreaProps {
  onTap: () => void;
  children: ReactElement;
}

/** Of its own, as a gesture takes long to prepare: the films of a list have no controls to bring back. */
function TapArea({ onTap, children }: TapAreaProps) {
  const config = useMemo(() => ({ ...scrollsAllWays, runOnJS: true, onDeactivate: onTap }), [onTap]);
  const tap = useTapGesture(config);
  return <GestureDetector gesture={tap}>{children}</GestureDetector>;
}

interface Look {
  width?: number;
  height?: number;
  areControlsShown: boolean;
}

const useStyles = makeStyles(({ colors, dimensions, spacing }, { width, height, areControlsShown }: Look) => {
  // Faded out, the controls would swallow the taps that bring them back.
  const pointerEvents = areControlsShown ? 'box-none' : 'none';
  return {
    frame: {
      width: width || dimensions.deviceWidth,
      height: height || dimensions.deviceHeight / 2,
      overflow: 'hidden',
    },
    video: { width: '100%', height: '100%' },
    cover: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
    controls: {
      ...StyleSheet.absoluteFill,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: `${colors.dropShadow}66`,
      pointerEvents,
    },
    middle: {
      width: '100%',
      height: dimensions.scaledHeight(96),
      alignItems: 'center',
      justifyContent: 'center',
      pointerEvents,
    },
    play: { width: 50, height: 50, alignItems: 'center', justifyContent: 'center' },
    bottom: {
      position: 'absolute',
      bottom: spacing.m,
      flexDirection: 'row',
      alignItems: 'center',
      width: '100%',
      paddingLeft: spacing.ml,
      pointerEvents,
    },
    mute: { height: 40, justifyContent: 'center', marginLeft: spacing.sm, paddingRight: spacing.m },
  };
});
