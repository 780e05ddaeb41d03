import { useIsFocused } from '@react-navigation/native';
import { useContext } from 'react';
import { useAppSelector } from '@/state/access/hooks';
import { videoInModalSelector } from '@/state/video/selectors';
import { useReduceMotion } from '@/ui/design/controls/useReduceMotion';
import { useLoadingTurn } from '@/ui/shared/video/loadingQueue';
import { useVideoFlatList, WantedVideosContext } from './videoListContext';

/** When the video of a row loads and when it plays. */
export function useFeedVideo(videoId: string, hasVideo: boolean) {
  const isOther = useVideoFlatList(videoId);
  const isFocused = useIsFocused();
  const isInModal = useAppSelector(videoInModalSelector);
  // Nobody has started it, so a person who wants less motion sees it stand still.
  const isStill = useReduceMotion();
  const wanted = useContext(WantedVideosContext);
  // One that can't play still shows its first picture, when the others are there.
  const place = videoId ? wanted.indexOf(videoId) : wanted.length;
  const turn = useLoadingTurn(hasVideo && place >= 0 ? place : undefined);
  return { ...turn, paused: isOther || !isFocused || isInModal || isStill };
}
