import { Image, type ImageProps } from 'expo-image';
import type { SyntheticEvent } from 'react';
import { View } from 'react-native';

const plainProps = new Set(['source', 'contentFit', 'style', 'onError']);
/** Addresses that no browser knows. */
const ofLibrary = /^(blurhash|thumbhash|sf):/;

/** The address of a picture of which nothing is asked but to fill its place. */
function getPlainAddress({ source, ...rest }: ImageProps): string | undefined {
  const isPlain = Object.entries(rest).every(([name, value]) => plainProps.has(name) || !value);
  if (!isPlain || !source || typeof source === 'number') return undefined;
  if (typeof source === 'object' && (!('uri' in source) || 'headers' in source)) return undefined;
  const address = typeof source === 'object' ? source.uri : source;
  return address && !ofLibrary.test(address) ? address : undefined;
}

type PictureEvent = SyntheticEvent<HTMLImageElement>;

/** Else browsers draw their own sign of a broken picture, and never ask for it again. */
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
 * A picture, which browsers keep by themselves. The library puts it into the page only after its first drawing, and draws it
 * a third time when it has loaded: lists of pictures would have no time left to scroll.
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
