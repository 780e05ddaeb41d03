export interface VideoAddress {
  uri: string;
}

/** Whether the video is a stream. Streams consist of many parts, which phones can't cache. */
const isStream = (uri: string) => /\.m3u8($|\?)/i.test(uri);

/**
 * Returns a source for the video player. The phone caches the video, unless it is a stream, so that it is downloaded
 * only once.
 */
export const getCachedVideoSource = (source: VideoAddress | null | undefined) =>
  source?.uri ? { uri: source.uri, useCaching: !isStream(source.uri) } : null;
