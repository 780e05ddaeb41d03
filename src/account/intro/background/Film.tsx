import { useVideoPlayer, VideoView } from 'expo-video';
import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import film from './background.mp4';

/** Brings the video library. */
export default function Film() {
  const isStill = useReduceMotion();
  const player = useVideoPlayer(film, (created) => {
    created.loop = true;
    created.muted = true;
    created.staysActiveInBackground = true;
    // Somebody's music plays on.
    created.audioMixingMode = 'mixWithOthers';
  });
  useEffect(() => {
    if (isStill) player.pause();
    else player.play();
  }, [player, isStill]);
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
