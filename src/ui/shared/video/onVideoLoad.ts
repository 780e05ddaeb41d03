import type { VideoPlayer } from 'expo-video';
import { Platform } from 'react-native';

export interface VideoLoad {
  /** Length of the video, in seconds. */
  duration: number;
}

/** Calls `listener` once for each source, when it has loaded. Returns a function that stops this. */
export function onVideoLoad(player: VideoPlayer, listener: (load: VideoLoad) => void): () => void {
  if (Platform.OS !== 'web') {
    const subscription = player.addListener('sourceLoad', ({ duration }) => listener({ duration }));
    return () => subscription.remove();
  }
  // Browsers only report that the video is ready to play, and report it again after each wait. Use only the first
  // report.
  let isReported = false;
  const reportLoad = () => {
    if (isReported || player.status !== 'readyToPlay') return;
    isReported = true;
    listener({ duration: player.duration });
  };
  const subscriptions = [
    player.addListener('sourceChange', () => {
      isReported = false;
    }),
    player.addListener('statusChange', ({ status }) => {
      if (status === 'readyToPlay') queueMicrotask(reportLoad);
    }),
  ];
  reportLoad();
  return () => {
    for (const subscription of subscriptions) subscription.remove();
  };
}
