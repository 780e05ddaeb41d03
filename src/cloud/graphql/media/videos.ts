import { MOVED_STORAGE, VIDEO_URL } from '@/base/mediaHosts';

interface Video {
  url?: string | null;
  /** Requested resolution, for example 480 on a slow connection. It is the name of the folder with these videos. */
  resolution?: number | string;
}

function moveFolder(folder: string): string {
  for (const [location, base] of MOVED_STORAGE) {
    const place = folder.indexOf(location);
    if (place >= 0) return base + folder.slice(place + location.length);
  }
  return folder;
}

/** Returns the current address of a stored video. Without a video, returns the placeholder. */
export function getVideoUrl({ url, resolution }: Video): string {
  if (!url) return `${VIDEO_URL}/placeholder.mp4`;
  const folderEnd = url.lastIndexOf('/') + 1;
  return `${moveFolder(url.slice(0, folderEnd))}${resolution ? `${resolution}/` : ''}${url.slice(folderEnd)}`;
}
