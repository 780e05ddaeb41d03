import { Image, type ImageProps } from 'expo-image';
import type { SyntheticEvent } from 'react';
import { View } from 'react-native';

const plainProps = new Set(['source', 'contentFit', 'style', 'onError']);
/** Matches addresses that only the image library can show. */
const ofLibrary = /^(blurhash|thumbhash|sf):/;

/** Returns the picture's address if a plain `img` element can show it, otherwise undefined. */
function getPlainAddress({ source, ...rest }: ImageProps): string | undefined {
  const isPlain = Object.entries(rest).every(([name, value]) => plainProps.has(name) || !value);
  if (!isPlain || !source || typeof source === 'number') return undefined;
  if (typeof source === 'object' && (!('uri' in source) || 'headers' in source)) return undefined;
  const address = typeof source === 'object' ? source.uri : source;
  return address && !ofLibrary.test(address) ? address : undefined;
}

type PictureEvent = SyntheticEvent<HTMLImageElement>;

/**
 * Hides a picture that failed to load, and requests it again when the browser is online. Browsers themselves would show
 * a broken picture and never retry.
 */
function hideUntilOnline({ currentTarget: picture }: PictureEvent): void {
  picture.style.visibility = 'hidden';
  const retry = () => {
    if (picture.isConnected) picture.setAttribute('src', picture.src);
  };
  window.addEventListener('online', retry, { once: true });
}

function show({ currentTarget: picture }: PictureEvent): void {
  picture.style.visibility = '';
}

/**
 * Shows a picture as a plain `img` element if possible. The library's view renders three times for each picture, which
 * makes lists of pictures scroll badly. Its cache isn't needed, because browsers cache pictures themselves.
 */
export function CachedImage(props: ImageProps) {
  const address = getPlainAddress(props);
  if (!address) return <Image {...props} />;
  const { contentFit = 'cover', style, onError } = props;
  return (
    <View style={[clipped, style]}>
      <img
        alt=""
        src={address}
        loading="lazy"
        style={{ ...filling, objectFit: contentFit }}
        onLoad={show}
        onError={(event) => {
          hideUntilOnline(event);
          onError?.({ error: `Failed to load image from url: ${address}` });
        }}
      />
    </View>
  );
}

const clipped = { overflow: 'hidden' } as const;
const filling = { position: 'absolute', left: 0, top: 0, width: '100%', height: '100%' } as const;
