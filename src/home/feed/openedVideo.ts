import type { EventParameters } from '@/platform/analytics/types';
import type { VideoAddress } from '@/ui/shared/video/getCachedVideoSource';

/** A video of the feed that is open in full screen. */
export interface OpenedVideo {
  source: VideoAddress;
  analyticsParams: EventParameters;
}

export type VideoOpener = (video: OpenedVideo) => void;
