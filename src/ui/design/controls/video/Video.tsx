import type { ImageSource } from 'expo-image';
import { type VideoPlayer, VideoView } from 'expo-video';
import { memo, type ReactElement, useCallback, useEffect, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { GestureDetector, useTapGesture } from 'react-native-gesture-handler';
import Animated, { FadeOut, useAnimatedStyle } from 'react-native-reanimated';
import { useAccessibilityNames } from '@/i18n/useAccessibilityNames';
import { allowAllScroll } from '@/platform/gestures/browserScroll';
import { PressableOpacity } from '@/ui/design/controls/PressableOpacity';
import { Spinner } from '@/ui/design/controls/Spinner';
import { StyledImage } from '@/ui/design/controls/StyledImage';
import { useBoolean } from '@/ui/design/controls/useBoolean';
import { DeprecatedIcon } from '@/ui/design/legacy/DeprecatedIcon';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { Seekbar } from './Seekbar';
import { useControlsFade } from './useControlsFade';
import { usePlayerState } from './usePlayerState';

export interface VideoProps {
  /** The caller creates and releases the player. */
  player: VideoPlayer;
  /** Picture that is shown until the video first plays. */
  coverImage?: ImageSource | string | number;
  hasSeekbar?: boolean;
  hasMediaControls?: boolean;
  resizeMode?: 'cover' | 'contain';
  /** Width in points. By default, the width of the screen. */
  width?: number;
  /** Height in points. By default, half the height of the screen. */
  height?: number;
  /** Called when the user has pressed play or pause, with the new state. */
  onPressPlayPause?: (isPaused: boolean) => void;
}

/** A video with the app's own controls. Load this file lazily, because it needs the video library. */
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
  const getAccessibleName = useAccessibilityNames();
  const { isPlaying, isMuted, isLoading, ...times } = usePlayerState(player);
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
  const playName = isPlaying ? getAccessibleName('pauseVideo') : getAccessibleName('play');

  const videoView = (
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
        <TapArea onTap={controls.keepControlsVisible}>
          {/* While the controls are hidden, screen readers play and pause the video with this view. */}
          <View
            collapsable={false}
            accessible={!controls.areShown}
            accessibilityLabel={controls.areShown ? undefined : playName}
            accessibilityActions={[{ name: 'activate' }]}
            onAccessibilityAction={togglePlay}
            style={StyleSheet.absoluteFill}
          >
            {videoView}
          </View>
        </TapArea>
      ) : (
        videoView
      )}
      {coverImage && cover.value ? (
        <Animated.View exiting={FadeOut} style={styles.cover}>
          <StyledImage source={coverImage} resizeMode={resizeMode} style={styles.video} />
        </Animated.View>
      ) : null}
      {hasMediaControls && (
        <Animated.View style={[styles.controls, overlay]} onFocus={controls.keepControlsVisible}>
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
                onDragEnd={controls.keepControlsVisible}
              />
              <PressableOpacity
                accessibilityLabel={isMuted ? getAccessibleName('unmute') : getAccessibleName('mute')}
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

/**
 * Calls `onTap` when the user taps the video. This is a separate component, because preparing a gesture takes long, and
 * videos without controls don't need it.
 */
function TapArea({ onTap, children }: TapAreaProps) {
  const config = useMemo(() => ({ ...allowAllScroll, runOnJS: true, onDeactivate: onTap }), [onTap]);
  const tap = useTapGesture(config);
  return <GestureDetector gesture={tap}>{children}</GestureDetector>;
}

interface Look {
  width?: number;
  height?: number;
  areControlsShown: boolean;
}

const useStyles = makeStyles(({ colors, dimensions, spacing }, { width, height, areControlsShown }: Look) => {
  // Ignore touches on hidden controls, because a tap must reach the video to show them again.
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
