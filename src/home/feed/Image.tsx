import type { ImageSource } from 'expo-image';
import { memo, useState } from 'react';
import { imageAssets } from '@/assets/imageAssets';
import { resizedImageUrl } from '@/cloud/graphql/media/images';
import { StyledImage, type StyledImageProps } from '@/ui/design/controls/StyledImage';

export interface ImageProps extends Omit<StyledImageProps, 'source'> {
  source?: ImageSource | number;
  /** Web address of a picture, which is loaded in the default size. */
  url?: string | null;
  /** Web address of a picture, and the size in which to load it. */
  resize?: Parameters<typeof resizedImageUrl>[0];
}

const addressOf = (source: ImageSource | number) => (typeof source === 'object' ? source.uri : source);

/** Picture of the feed. Shows a built-in placeholder if the picture is missing or can't be loaded. */
export const Image = memo(function Image({ source, url, resize, onError, ...rest }: ImageProps) {
  const requestedSource = source ?? { uri: resizedImageUrl(resize ?? { imageUrl: url }) };
  const address = addressOf(requestedSource);
  const [failed, setFailed] = useState<typeof address>();
  const isMissing = address === '' || (address !== undefined && address === failed);
  return (
    <StyledImage
      {...rest}
      source={isMissing ? imageAssets.empty.thumbnailMissing : requestedSource}
      onError={(error) => {
        setFailed(address);
        onError?.(error);
      }}
    />
  );
});
