/*
 * Shows photos over the whole screen, one per page, starting at the photo that the caller picked.
 * The caller owns the open state: both the modal and the close button in the bar report back
 * through `onClose`, and nothing closes until `isOpen` changes.
 */
import { View } from 'react-native';
import { AnimatedImage } from '@/ui/design/controls/AnimatedImage';
import { SpokenText } from '@/ui/design/controls/SpokenText';
import { NavBar } from '@/ui/design/navBar/NavBar';
import { makeStyles } from '@/ui/design/theme/makeStyles';
import { PagingCarousel } from '@/ui/shared/carousel/PagingCarousel';
import { FullScreenModal } from '@/ui/shared/dialogs/FullScreenModal';
import type { Photo } from './types';

interface Props {
  images: readonly Photo[];
  /** Index of the photo to show first. */
  index: number;
  isOpen: boolean;
  onClose: () => void;
}

const HEADING = 'Photos';

export function FullScreenImageModal({ images, index, isOpen, onClose }: Props) {
  const styles = useStyles();
  // Each photo travels with its position, which serves as the key and the label. Two photos with
  // the same address thus still get different keys, and position 0 of 3 is read out as "Photo 1 of
  // 3".
  const pages = images.map((photo, place) => ({ photo, place }));
  return (
    <FullScreenModal isOpen={isOpen} onClose={onClose}>
      <View style={styles.bar}>
        <NavBar
          isTransparent={true}
          hasBorderBottom={false}
          leftComponent="closeButtonAlt"
          onBackButtonPress={onClose}
        />
        <SpokenText role="heading">{HEADING}</SpokenText>
      </View>
      <PagingCarousel
        items={pages}
        getKey={({ place }) => String(place)}
        startIndex={index}
        renderItem={({ photo: { urlSource, loading }, place }) => (
          <AnimatedImage
            source={urlSource}
            loading={loading}
            resizeMode="contain"
            accessibilityLabel={`Photo ${place + 1} of ${images.length}`}
            containerStyle={styles.page}
            style={styles.page}
          />
        )}
      />
    </FullScreenModal>
  );
}

/**
 * The bar floats above the pages. With `box-none` it takes no touches itself, so swipes that start
 * beside its buttons still reach the carousel.
 */
const useStyles = makeStyles(() => ({
  bar: { position: 'absolute', top: 0, left: 0, right: 0, zIndex: 1, pointerEvents: 'box-none' },
  page: { flex: 1 },
}));
