/** A picture that is kept in the image cache. */
export { Image as CachedImage } from 'expo-image';
