import { createContext, useContext } from 'react';

/** Ids of the visible videos, from top to bottom. Empty outside of a `VideoFlatList`. */
export const VideoFlatListContext = createContext<readonly string[]>([]);

export const VideoFlatListProvider = VideoFlatListContext.Provider;

/** Ids of the videos to load, the most urgent first. */
export const VideosToLoadContext = createContext<readonly string[]>([]);

/** Whether a video must stay paused. Only the lowest visible video plays. */
export const useVideoFlatList = (videoId: string): boolean =>
  useContext(VideoFlatListContext).at(-1) !== videoId;
