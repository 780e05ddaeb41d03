import type { VideoPlayer } from 'expo-video';
import { Platform } from 'react-native';

export interface VideoLoad {
  /** In seconds. */
  duration: number;
}

/** Tells once for each source that it has loaded. Answers how to stop that. */
export function onVideoLoad(player: VideoPlayer, listener: (load: VideoLoad) => void): () => void {
  if (Platform.OS !== 'web') {
    const subscription = player.addListener('sourceLoad', ({ duration }) => listener({ duration }));
    return () => subscription.remove();
  }
  // Browsers only tell that they are ready, and again after each wait.
  let isTold = false;
  const tell = () => {
    if (isTold || player.status !== 'readyToPlay') return;
    isTold = true;
    listener({ duration: player.duration });
  };
  const subscriptions = [
    player.addListener('sourceChange', () => {
      isTold = false;
    }),
    player.addListener('statusChange', ({ status }) => {
      if (status === 'readyToPlay') queueMicrotask(tell);
    }),
  ];
  tell();
  return () => {
    for (const subscription of subscriptions) subscription.remove();
  };
}
