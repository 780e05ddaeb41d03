/*
 * Computes a media field from an address in the same object. Images get a resized address, videos
 * and audio one for a resolution, and anything else stays as it is.
 */
import type { FieldReadFunction } from '@apollo/client';
import { resizedImageUrl } from '@/cloud/graphql/media/images';
import { getVideoUrl } from '@/cloud/graphql/media/videos';

const VIDEO_RESOLUTION = 720;

/**
 * The extension must end the path, before any query: `a.jpg?v=1` matches, `a?f=b.jpg` doesn't.
 * Addresses without http or https never match.
 */
const IMAGE = /^https?:\/\/[^?]*\.(png|jpg|jpeg|bmp|gif|webp|psd)(\?|$)/i;
const VIDEO = /^https?:\/\/[^?]*\.(avi|mp4|m4a|webm|mkv|mp3|ogg|wav|mpg)(\?|$)/i;

/** Converts a media address to a source that views can load. The query's `sourceResolution` sets the size. */
export function getSourceField(field: string, resize = true): FieldReadFunction<{ uri: string }> {
  return (_, { readField, variables }) => {
    const address = readField<string | null>(field)?.trim() ?? '';
    const resolution = variables?.sourceResolution;
    if (resize && IMAGE.test(address)) {
      const size = resolution === undefined || resolution === null ? undefined : String(resolution);
      return { uri: resizedImageUrl({ imageUrl: address, size }) };
    }
    if (VIDEO.test(address)) {
      return { uri: getVideoUrl({ url: address, resolution: resolution ?? VIDEO_RESOLUTION }) };
    }
    return { uri: address };
  };
}
