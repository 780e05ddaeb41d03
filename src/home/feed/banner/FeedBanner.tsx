/*
 * Checks a banner from the cloud, whose fields may be missing, and hands it to the layout with its
 * button.
 */
import { memo } from 'react';
import type { Banner } from '@/cloud/graphql/documents/homeFeedTypes';
import type { VideoOpener } from '../openedVideo';
import { WrappedBanner } from './Banner';
import { useBannerAction } from './useBannerAction';

interface Props {
  banner?: Banner | null;
  openVideo: VideoOpener;
}

/** Announcement of the maker, with an optional button. */
export const FeedBanner = memo(function FeedBanner({ banner, openVideo }: Props) {
  // Has to run before the return below, since hooks can't be skipped in some renders. It accepts a
  // missing banner.
  const button = useBannerAction(banner, openVideo);
  // Header, body, variant and picture are all required. A missing button doesn't hide the banner.
  if (!banner?.header || !banner.body || !banner.variant || !banner.imageSource) return null;
  const { header, body, variant, imageSource } = banner;
  return <WrappedBanner {...{ header, body, variant, imageSource, button }} />;
});
