import type { VideoPlayer } from 'expo-video';
import { useEffect, useState } from 'react';
import { systemLog } from '@/base/log';
import { useRetryOnFailure } from '@/ui/shared/fetch/useRetryOnFailure';
import { useStableCallback } from '@/ui/shared/useStableCallback';
import { getCachedVideoSource, type VideoAddress } from './getCachedVideoSource';

/**
 * If a stream breaks off, for example because the phone has changed its network, continues it from the same position.
 * The player itself would give up.
 */
export function useResumedStream(
  player: VideoPlayer,
  source: VideoAddress | null | undefined,
  paused: boolean,
): void {
  const [status, setStatus] = useState(player.status);
  useEffect(() => {
    setStatus(player.status);
    const subscription = player.addListener('statusChange', (change) => setStatus(change.status));
    return () => subscription.remove();
  }, [player]);

  // Continues the video at this position. Checks `paused` only now, because the user may have left while the stream was
  // loading.
  const resumeAt = useStableCallback((place: number) => {
    player.currentTime = place;
    if (paused) player.pause();
    else player.play();
  });
  async function resume() {
    const place = player.currentTime;
    await player.replaceAsync(getCachedVideoSource(source));
    resumeAt(place);
  }
  useRetryOnFailure({
    isLoading: status === 'loading',
    hasFailed: status === 'error' && !!source,
    load: () => resume().catch((error) => systemLog.error('Failed to resume a video stream:', error)),
  });
}
