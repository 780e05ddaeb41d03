import type { VideoPlayer } from 'expo-video';
import { useEffect, useState } from 'react';
import { systemLog } from '@/base/log';
import { useFailure } from '@/ui/shared/fetch/useFailure';
import { useStable } from '@/ui/shared/useStable';
import { getCachedVideoSource, type VideoAddress } from './getCachedVideoSource';

/** A player gives up when its stream breaks off, as on the way from one network to the next. It then goes on where it was. */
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

  // Its viewer may have left while it was loading.
  const goOn = useStable((place: number) => {
    player.currentTime = place;
    if (paused) player.pause();
    else player.play();
  });
  async function resume() {
    const place = player.currentTime;
    await player.replaceAsync(getCachedVideoSource(source));
    goOn(place);
  }
  useFailure({
    isLoading: status === 'loading',
    hasFailed: status === 'error' && !!source,
    load: () => resume().catch((error) => systemLog.error('The film did not go on:', error)),
  });
}
