import type { ImageSource } from 'expo-image';
import { memo, useState } from 'react';
import { imageAssets } from '@/assets/imageAssets';
import { resizedImageUrl } from '@/cloud/graphql/media/images';
import { StyledImage, type StyledImageProps } from '@/ui/design/controls/StyledImage';

export interface ImageProps extends Omit<StyledImageProps, 'source'> {
  source?: ImageSource | number;
  /** Of a stored picture, which is loaded in its usual size. */
  url?: string | null;
  /** The same with a size of its own. */
  resize?: Parameters<typeof resizedImageUrl>[0];
}

const addressOf = (source: ImageSource | number) => (typeof source === 'object' ? source.uri : source);

/** A picture of the feed, or a built-in one when it is missing or can't be loaded. */
export const Image = memo(function Image({ source, url, resize, onError, ...rest }: ImageProps) {
  const wanted = source ?? { uri: resizedImageUrl(resize ?? { imageUrl: url }) };
  const address = addressOf(wanted);
  const [failed, setFailed] = useState<typeof address>();
  const isMissing = address === '' || (address !== undefined && address === failed);
  return (
    <StyledImage
      {...rest}
      source={isMissing ? imageAssets.empty.thumbnailMissing : wanted}
      onError={(error) => {
        setFailed(address);
        onError?.(error);
      }}
    />
  );
});
