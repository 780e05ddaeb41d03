import { useIsFocused } from '@react-navigation/native';
import { useContext } from 'react';
import { useAppSelector } from '@/state/access/hooks';
import { videoInModalSelector } from '@/state/video/selectors';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import { useVideoLoadingTurn } from '@/ui/shared/video/videoLoadingQueue';
import { useVideoFlatList, VideosToLoadContext } from './videoListContext';

/** Returns whether the video of a row may load now, and whether it is paused. */
export function useFeedVideo(videoId: string, hasVideo: boolean) {
  const isOther = useVideoFlatList(videoId);
  const isFocused = useIsFocused();
  const isInModal = useAppSelector(videoInModalSelector);
  // The video starts automatically, so it stays paused for users who prefer reduced motion.
  const isMotionReduced = useReduceMotion();
  const videosToLoad = useContext(VideosToLoadContext);
  // A video without an id never plays. Load it after the others, only to show its first frame.
  const place = videoId ? videosToLoad.indexOf(videoId) : videosToLoad.length;
  const loadingTurn = useVideoLoadingTurn(hasVideo && place >= 0 ? place : undefined);
  return { ...loadingTurn, paused: isOther || !isFocused || isInModal || isMotionReduced };
}
