import { useState } from 'react';
import { ScrollView, type StyleProp, View, type ViewStyle } from 'react-native';
import { FullScreenImageModal } from './FullScreenImageModal';
import { Thumbnail } from './Thumbnail';
import type { Photo } from './types';

interface Props<Entry> {
  images?: readonly Entry[];
  /** Number of thumbnails to show. The last one also shows how many photos are left. */
  max?: number;
  /** Side length of a thumbnail, in points. */
  imageSize?: number;
  /** Text after the number of photos left. */
  moreText?: string;
  allowFullscreen?: boolean;
  onRemove?: (image: Entry, index: number) => void;
  scrollEnabled?: boolean;
  style?: StyleProp<ViewStyle>;
}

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
  // Number of photos that the last thumbnail stands for, including its own.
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
          style={[noGrow, style]}
        >
          {thumbnails}
        </ScrollView>
      ) : (
        // Use a plain view if scrolling is disabled. In browsers, a `ScrollView` would then also keep the page from
        // scrolling.
        <View style={[row, style]}>{thumbnails}</View>
      )}
      {allowFullscreen && (
        <FullScreenImageModal images={images} index={opened} isOpen={isOpen} onClose={() => setOpen(false)} />
      )}
    </>
  );
}

const noGrow = { flexGrow: 0 } as const;
const row = { flexDirection: 'row', overflow: 'hidden' } as const;
