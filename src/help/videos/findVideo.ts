/*
 * Finds a help video by its ID and pairs it with the first section that lists it, or returns
 * undefined if none does.
 */
import type { AboutVideo, HelpSection } from '@/state/help/types';

interface FoundVideo {
  section: HelpSection;
  item: AboutVideo;
}

export function getSectionVideoItemById(
  sections: readonly HelpSection[],
  videoId: string,
): FoundVideo | undefined {
  for (const section of sections) {
    const item = section.videos?.find(({ about_video_id }) => about_video_id === videoId);
    if (item) return { section, item };
  }
  return undefined;
}
