import { MOVED_STORAGE, VIDEO_URL } from '@/base/mediaHosts';

interface Video {
  url?: string | null;
  /** The folder of the wanted resolution, such as 480 on a slow connection. */
  resolution?: number | string;
}

function moveFolder(folder: string): string {
  for (const [location, base] of MOVED_STORAGE) {
    const place = folder.indexOf(location);
    if (place >= 0) return base + folder.slice(place + location.length);
  }
  return folder;
}

/** A stored video address as it is served now; the placeholder when there is none. */
export function getVideoUrl({ url, resolution }: Video): string {
  if (!url) return `${VIDEO_URL}/placeholder.mp4`;
  const folderEnd = url.lastIndexOf('/') + 1;
  return `${moveFolder(url.slice(0, folderEnd))}${resolution ? `${resolution}/` : ''}${url.slice(folderEnd)}`;
}
