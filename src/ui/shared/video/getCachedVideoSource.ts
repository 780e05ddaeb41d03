export interface VideoAddress {
  uri: string;
}

/** Streams come in pieces that phones can't keep. */
const isStream = (uri: string) => /\.m3u8($|\?)/i.test(uri);

/** Lets the phone keep what it has downloaded of a video, and play it from there the next time. */
export const getCachedVideoSource = (source: VideoAddress | null | undefined) =>
  source?.uri ? { uri: source.uri, useCaching: !isStream(source.uri) } : null;
