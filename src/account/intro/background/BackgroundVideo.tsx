import { useVideoPlayer, VideoView } from 'expo-video';
import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import video from './background.mp4';

/** The background video on phones. Loaded lazily because it imports the video library. */
export default function BackgroundVideo() {
  const isMotionReduced = useReduceMotion();
  const player = useVideoPlayer(video, (created) => {
    created.loop = true;
    created.muted = true;
    created.keepScreenOnWhilePlaying = false;
    created.staysActiveInBackground = true;
    created.audioMixingMode = 'mixWithOthers';
  });
  useEffect(() => {
    if (isMotionReduced) player.pause();
    else player.play();
  }, [player, isMotionReduced]);
  return (
    <VideoView
      player={player}
      nativeControls={false}
      contentFit="cover"
      aria-hidden={true}
      style={StyleSheet.absoluteFill}
    />
  );
}
