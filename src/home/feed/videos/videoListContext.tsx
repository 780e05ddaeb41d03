import { createContext, useContext } from 'react';

/** The videos in sight, from top to bottom; outside of a `VideoFlatList` there are none. */
export const VideoFlatListContext = createContext<readonly string[]>([]);

export const VideoFlatListProvider = VideoFlatListContext.Provider;

/** Those worth loading, the most urgent first. */
export const WantedVideosContext = createContext<readonly string[]>([]);

/** Whether a video has to stay paused, because none or another one is to play. */
export const useVideoFlatList = (videoId: string): boolean =>
  useContext(VideoFlatListContext).at(-1) !== videoId;
