import type { EventParameters } from '@/platform/analytics/types';
import type { VideoAddress } from '@/ui/shared/video/getCachedVideoSource';

/** A film of the feed as it fills the screen. */
export interface OpenedVideo {
  source: VideoAddress;
  analyticsParams: EventParameters;
}

/** Shows a film over the whole screen. */
export type OpenVideo = (video: OpenedVideo) => void;
