import { useState } from 'react';
import { ScrollView, type StyleProp, View, type ViewStyle } from 'react-native';
import { FullScreenImageModal } from './FullScreenImageModal';
import { Thumbnail } from './Thumbnail';
import type { Photo } from './types';

interface Props<Entry> {
  images?: readonly Entry[];
  /** How many thumbnails to show; the last one tells how many more there are. */
  max?: number;
  /** The side of a thumbnail, in points. */
  imageSize?: number;
  /** Stands after the number of further photos. */
  moreText?: string;
  /** A press opens the photo on the whole screen. */
  allowFullscreen?: boolean;
  onRemove?: (image: Entry, index: number) => void;
  scrollEnabled?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** Photos in a row. */
export function ThumbnailList<Entry extends Photo>({
  images = [],
  max = images.length,
  imageSize = 80,
  moreText = 'more',
  allowFullscreen = false,
  onRemove,
  scrollEnabled = true,
  style,
}: Props<Entry>) {
  const [isOpen, setOpen] = useState(false);
  const [opened, setOpened] = useState(0);
  if (images.length === 0) return null;
  function open(index: number) {
    setOpened(index);
    setOpen(true);
  }
  // The last thumbnail counts itself.
  const more = images.length > max ? images.length - max + 1 : 0;
  const thumbnails = images
    .slice(0, max)
    .map((photo, index) => (
      <Thumbnail
        key={(photo.localUrlSource ?? photo.urlSource).uri || index}
        {...{ photo, index, max, more, moreText, imageSize, onRemove }}
        onPress={allowFullscreen ? open : undefined}
      />
    ));
  return (
    <>
      {scrollEnabled ? (
        <ScrollView
          horizontal={true}
          showsHorizontalScrollIndicator={false}
          keyboardShouldPersistTaps="handled"
          style={[still, style]}
        >
          {thumbnails}
        </ScrollView>
      ) : (
        // A list that doesn't scroll keeps browsers from scrolling the page, too.
        <View style={[row, style]}>{thumbnails}</View>
      )}
      {allowFullscreen && (
        <FullScreenImageModal images={images} index={opened} isOpen={isOpen} onClose={() => setOpen(false)} />
      )}
    </>
  );
}

const still = { flexGrow: 0 } as const;
const row = { flexDirection: 'row', overflow: 'hidden' } as const;
